import { HILLS, MEADOW } from "./grounds.ts";

/** The last section of a level: its summit, with the level's pennant. */
export const summit = (level: number) => `${HILLS}
<path class="wall" d="M10 104 50 48l10 10 10-8 42 54z"/><path class="pale" d="M50 48l10 10 10-8 12 15-8-2-6 7-8-8-7 9-6-9-9 5z"/>
<path class="deep line" stroke-width="3.5" stroke-linecap="round" d="M54 54V12"/><path class="warm" d="M55 13h42l-8 11 8 11H55z"/>
<text class="numeral" x="${level === 7 ? 71 : 70}" y="30" text-anchor="middle">${level === 7 ? "7-9" : level}</text>${MEADOW}`;

/** Lessons beyond the path: up and away. */
export const balloon = `<path class="far" d="M-4 66q0-10 12-9 4-10 15-4 12 0 10 13zM84 86q0-9 11-8 5-8 14-3 11 0 11 11z"/>
<path class="wall" d="M60 12q30 0 30 30 0 18-22 38H52Q30 60 30 42q0-30 30-30z"/><path class="pale" d="M60 12q-18 4-18 30 0 20 12 38h12q12-18 12-38 0-26-18-30z"/><path class="deep" d="M60 12q-7 6-7 30 0 24 4 38h6q4-14 4-38 0-24-7-30z"/>
<path class="deep line" stroke-width="1.6" d="M53 80l2 12M67 80l-2 12"/><path class="lit" d="M52 91h16l-2 11H54z"/><path class="ground" d="M0 112q60-10 120 0v8H0z"/>`;
