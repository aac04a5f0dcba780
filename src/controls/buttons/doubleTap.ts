/** People who tap twice out of habit do it so fast, in milliseconds: the second tap was meant for the first one. */
export const DOUBLE_TAP = 500;
