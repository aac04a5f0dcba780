/** What stands below or behind a figure: "word" for 1, "words" for 2. */
export const things = (count: number | undefined, thing: string) => (count === 1 ? thing : `${thing}s`);

/** "1 word", "2 words" */
export const counted = (count: number, thing: string) => `${count} ${things(count, thing)}`;

/** At most so many characters; the last one tells that there is more. */
export const cutShort = (text: string, most: number) =>
  text.length > most ? `${text.slice(0, most - 1).replace(/[\uD800-\uDBFF]$/, "")}…` : text;

export const capitalised = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);
