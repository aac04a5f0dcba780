import { escaped } from "../../../rules/escaped.ts";

/** Cuts an English text so that whole words among `forms` stand apart. */
export function markWords(text: string, forms: readonly string[]) {
  const wanted = forms.map((form) => form.trim()).filter(Boolean);
  if (wanted.length === 0) return [{ text, isMarked: false }];
  // The longest first: otherwise "go" is found in "go out".
  const patterns = wanted.toSorted((one, other) => other.length - one.length).map(escaped);
  const pattern = new RegExp(`(?<![\\p{L}\\d])(${patterns.join("|")})(?![\\p{L}\\d])`, "u");
  // With one group, split gives what lies between and what was found in turn.
  return text
    .split(new RegExp(pattern, "gu"))
    .map((part, index) => ({ text: part, isMarked: index % 2 === 1 }))
    .filter((part) => part.text !== "");
}
