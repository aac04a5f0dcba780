/** What stands below or behind a figure: "word" for 1, "words" for 2. */
export const things = (count: number | undefined, thing: string) => (count === 1 ? thing : `${thing}s`);

/** "1 word", "2 words" */
export const counted = (count: number, thing: string) => `${count} ${things(count, thing)}`;

export const capitalised = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);
