const partsOf = (version: string) => version.split(".").map((part) => Number.parseInt(part, 10) || 0);

/** Number by number: 2.10 is later than 2.9, and earlier than 3.0. */
export function compareVersions(one: string, other: string): number {
  const [parts, others] = [partsOf(one), partsOf(other)];
  for (let index = 0; index < Math.max(parts.length, others.length); index++) {
    const difference = (parts[index] ?? 0) - (others[index] ?? 0);
    if (difference !== 0) return difference;
  }
  return 0;
}

/** "2.4.1" is followed by "2.4.2". */
export function versionAfter(version: string): string {
  const parts = partsOf(version);
  return [...parts.slice(0, -1), (parts.at(-1) ?? 0) + 1].join(".");
}
