/** The person wants little to move. */
export const prefersReducedMotion = () => matchMedia("(prefers-reduced-motion: reduce)").matches;
