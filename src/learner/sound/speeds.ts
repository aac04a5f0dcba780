/** What learners choose from, and how fast each plays. Recordings are spoken slowly enough at "0.8". */
export const SPEEDS = { "0.6": 0.8, "0.8": 1, "1.0": 1.2 } as const;
type Speed = keyof typeof SPEEDS;
export const SPEED_LABELS = Object.keys(SPEEDS) as readonly Speed[];
