/** "1 word", "2 words" */
export const counted = (count: number, thing: string) => `${count} ${thing}${count === 1 ? "" : "s"}`;

/**
 * Empty text stays empty: charAt(0) gives "" there, not undefined.
 */
export const capitalised = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);
