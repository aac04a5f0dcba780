import { isIPv6 } from "node:net";

/**
 * Anyone who shares a network is counted together: a home, a school, a company. With IPv6 each has addresses of its own,
 * and countless addresses in it. Many homes have one of 56 bits, but whoever asks gets one of 48 with 256 of those:
 * they share four networks.
 */
export function networkOf(address: string): string {
  if (!isIPv6(address)) return address;
  const mapped = /^::ffff:(\d+\.\d+\.\d+\.\d+)$/i.exec(address);
  if (mapped) return mapped[1]!;
  const [begin = "", end] = address.replace(/%.*/, "").split("::");
  const [first, last] = [begin, end ?? ""].map((part) => part.split(":").filter(Boolean));
  const gap = end === undefined ? [] : Array<string>(8 - first!.length - last!.length).fill("0");
  const parts = [...first!, ...gap, ...last!].map((part) => Number.parseInt(part, 16));
  const network = [...parts.slice(0, 3), parts[3]! & 0xc000];
  return `${network.map((part) => part.toString(16)).join(":")}::/50`;
}
