/** The person wants little to move. */
export const isCalm = () => matchMedia("(prefers-reduced-motion: reduce)").matches;
