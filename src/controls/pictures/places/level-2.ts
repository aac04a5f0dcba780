/*
 * Holds the landmarks of the second level as inner SVG markup for a square of 120. Skyline or
 * hills come first where they are used, and what lies in front follows.
 */
import { HILLS, MEADOW, TOWN, WATER } from "./grounds.ts";

/**
 * The legs meet at 60,68, behind the largest ball, which therefore has to come after them.
 */
const orientalPearlTower = `${TOWN}
<path class="wall line" stroke-width="5" d="M60 68 42 100M60 68l18 32M60 24v76"/>
<path class="deep line" stroke-width="2.5" d="M60 8v20"/>
<g class="deep"><circle cx="60" cy="72" r="14"/><circle cx="60" cy="44" r="9.5"/><circle cx="60" cy="27" r="4.5"/></g>
<path class="lit line" stroke-width="3" stroke-dasharray="3 2" d="M47 73h27M52 44h17"/>${MEADOW}`;

/**
 * A darker triangle from the same tip shades the right side. The last path stands on the ground
 * and so follows it.
 */
const pyramids = `<path class="wall" d="M-6 100 20 66l26 34z"/><path class="deep" d="M20 66l26 34H26z"/>
<path class="wall" d="M22 100 64 36l46 64z"/><path class="deep" d="M64 36l46 64H76z"/>
<path class="lit" d="M64 36l8 11-6 3-9-3z"/>
<path class="ground" d="M0 100q30-10 60-4t60-4v28H0z"/>
<path class="deep" d="M22 112v-9q0-5 4-5 3-7 6-1 3-6 6 1 4 0 5 3l3-7q5-2 6 1l-4 1-5 11h-2v5h-2v-5H26v6z"/>`;

/**
 * The outline itself leaves the arch open between the feet, from 50 to 70, with its top at 84.
 */
const eiffelTower = `${HILLS}
<path class="deep" d="M59 10h2l3 26 4 22 14 42H70q-3-16-10-16t-10 16H38l14-42 4-22z"/>
<path class="wall" d="M60 40l3 16h-6zM56 62h8l3 12H53z"/><path class="lit line" stroke-width="3" d="M49 59h22M45 77h30M55 37h10"/>
${MEADOW}`;

/**
 * Here the water comes before the gate: it fills the square from 96 down and would hide the feet,
 * which reach 106.
 */
const itsukushimaShrine = `${HILLS}${WATER}
<path class="wall" d="M37 48h9l-2 58h-9zM83 48h-9l2 58h9z"/><path class="wall" d="M34 62h52v6H34zM57 46h6v18h-6z"/>
<path class="deep" d="M14 28q46 12 92 0l3 8q-8 8-14 10H25q-6-2-14-10z"/><path class="lit line" stroke-width="2.5" d="M22 42q38 6 76 0"/>
<path class="deep" d="M32 98h15v8H32zM73 98h15v8H73z"/>`;

/**
 * The water hides the lower end of the jet at 100. The base at 98 is drawn after it to stay
 * visible.
 */
const merlion = `${TOWN}
<path class="pale" d="M38 104q-8-26 6-46h26q5 28-10 46z"/>
<path class="wall line" stroke-width="2" d="M44 74q4 5 8 0 4 5 8 0 4 5 8 0M41 83q4 5 8 0 4 5 8 0 4 5 8 0M40 92q4 5 8 0 4 5 8 0"/>
<path class="far line" stroke-width="6" d="M80 53q20 0 20 47"/><path class="pale line" stroke-width="2" d="M80 51q23 0 23 49"/>
<path class="deep" d="M34 66l-2-9-8 1 4-9-8-4 7-6-5-8 10-2-1-9 10 2 3-9 9 5 7-7 5 8 10-4 0 9 9 1-14 24 2 14-6 10-8-7-7 8-6-9z"/>
<path class="wall" d="M42 30a5 5 0 0110-3l-4 7z"/>
<path class="pale" d="M50 36q4-9 15-8l9 6 9 2q4 3 2 8l-4 3H70l1 3 9 2q0 7-8 7-20 2-22-11z"/>
<path class="deep" d="M79 35q6-1 7 4l-4 2zM62 37h6l-2 4q-4 0-4-4z"/>${WATER}<path class="deep" d="M28 98h42v6H28z"/>`;

export const drawings = [orientalPearlTower, pyramids, eiffelTower, itsukushimaShrine, merlion];
