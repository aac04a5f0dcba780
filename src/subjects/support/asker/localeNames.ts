/** What the browser calls it in English; undefined for what it doesn't know. */
function nameOf(kind: "language" | "region", code: string | undefined): string | undefined {
  if (!code) return undefined;
  try {
    return new Intl.DisplayNames("en", { type: kind, fallback: "none" }).of(code);
  } catch {
    return undefined; // no code at all
  }
}

/**
 * The names in "en-US" or "zh_Hant_TW"; a language alone stands for its region, too. What `names` doesn't have the
 * browser may know.
 */
export function localeNames(
  locale = "",
  names: ReadonlyMap<string, string> = new Map(),
): readonly [language: string | undefined, region: string | undefined] {
  const parts = locale.split(/[-_]/);
  const [first = "", last = ""] = [parts[0], parts.at(-1)];
  const language = names.get(first) ?? nameOf("language", first);
  return [language, parts.length > 1 ? (names.get(last) ?? nameOf("region", last)) : language];
}

/** "ES" is Spain; a name stays as it is. */
export const countryName = (country: string | undefined) => nameOf("region", country) ?? country;
