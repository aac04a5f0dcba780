/*
 * Holds the landmarks of the third level as inner SVG markup for a square of 120. Rows of columns,
 * arches and windows are mostly thick dashed lines, so the dash lengths decide how many there are
 * and where they stand.
 */
import { HILLS, MEADOW } from "./grounds.ts";

/**
 * The hands bend at 60,44, the centre of the clock face: move one and the other must follow.
 */
const bigBen = `<path class="far" d="M0 100V74l4-6 4 6h6l4-6 4 6h6l4-6 4 6h48l4-6 4 6h6l4-6 4 6h10v26z"/>
<path class="wall" d="M47 100V54h26v46z"/><path class="deep line" stroke-width="2" d="M54 62v40M60 62v40M66 62v40"/>
<path class="deep" d="M44 32h32v24H44zM47 30l6-12h14l6 12zM57 18l3-12 3 12z"/>
<circle class="lit" cx="60" cy="44" r="9.5"/><path class="deep line" stroke-width="2" d="M60 38v6l4 3"/>${MEADOW}`;

/**
 * Both rows of arches take their thickness and dashes from the group around them.
 */
const colosseum = `${HILLS}
<path class="wall" d="M12 100V66q4-20 46-20 20 0 28 5l6 14 16 8v27z"/>
<path class="deep" d="M12 66q4-20 46-20 20 0 28 5-6 10-36 10-30 0-38 5z"/>
<g class="deep line" stroke-width="9" stroke-dasharray="5 5"><path d="M16 76q34-7 90 5"/><path d="M16 90q44-6 92 2"/></g>
<path class="pale line" stroke-width="2" d="M12 69q36-8 78-3M12 83q44-8 96 3"/>${MEADOW}`;

/**
 * The steps follow the meadow, which would otherwise cover them. They widen downwards from 20 to
 * 26 to 32, centred on 60.
 */
const tianTanBuddha = `<path class="far" d="M0 92q20-34 46-20 26-20 74 14v34H0z"/>
<path class="wall" d="M60 20q4 0 4 5 6 3 6 11 0 10-5 13l1 3q18 3 18 21l12 9q-4 8-18 8H42q-14 0-18-8l12-9q0-18 18-21l1-3q-5-3-5-13 0-8 6-11 0-5 4-5z"/>
<path class="deep" d="M60 20q4 0 4 5 6 3 6 9H50q0-6 6-9 0-5 4-5zM45 76q15 10 30 0-4 12-15 12t-15-12z"/>
<path class="wall" d="M78 62q8-2 8 6l-2 10h-7z"/><path class="wall" d="M38 56h8v10h-8zM37 48q4-5 8 0v10h-8z"/>
<path class="deep line" stroke-width="1.8" d="M54 39q2 1.5 4 0M62 39q2 1.5 4 0M57.5 45q2.5 1.5 5 0M52 56q10 10 18 20"/>
<path class="lit" d="M22 90q7-8 13 0 6-9 12 0 7-9 13 0 7-9 13 0 6-9 12 0 7-8 13 0l-8 10H30z"/>${MEADOW}
<path class="pale line" stroke-width="2" d="M50 101h20M47 106h26M44 111h32"/>`;

const brandenburgGate = `${HILLS}
<path class="deep" d="M26 62h68v36H26z"/><path class="pale line" stroke-width="34" stroke-dasharray="6 5.8" d="M27.5 80h66"/>
<path class="wall" d="M20 94h80v8H20zM20 52h80v12H20zM32 42h56v10H32z"/><path class="deep line" stroke-width="2" d="M22 58h76"/>
<path class="lit" d="M37 42q-1-5 2-7l-3-1q1-5 6-5 4 3 3 13zM47 42q-1-5 2-7l-3-1q1-5 6-5 4 3 3 13zM57 42q-1-5 2-7l-3-1q1-5 6-5 4 3 3 13zM68 42l1-7h14l1 7zM74 35l1-9a3 3 0 116 0l1 9zM84 18h2v18h-2z"/><path class="lit" d="M74 28l-9-6 1 6 9 5z"/>${MEADOW}`;

/**
 * Brings its own ground instead of the meadow, and the winding path follows because it runs across
 * that ground.
 */
const potalaPalace = `<path class="far" d="M0 66l24-26 18 14 28-32 26 26 24-8v80H0z"/>
<path class="pale" d="M12 104l5-38h22l3-14h40l3 12h20l5 40z"/>
<path class="deep" d="M43 80l4-42h28l4 42z"/><path class="lit" d="M45 38l3-6h26l3 6zM55 32l2-5h8l2 5zM82 52h4l-1-4h-3zM36 53h4v-4h-3z"/>
<g class="pale line" stroke-width="4" stroke-dasharray="3 3.5"><path d="M50 47h24M49 56h26M48 65h28"/></g>
<g class="wall line" stroke-width="4" stroke-dasharray="3 4"><path d="M20 74h20M19 83h22M82 72h22M82 81h24"/></g>
<path class="ground" d="M0 104q20-14 46-12 40-8 74 8v20H0z"/><path class="pale line" stroke-width="3" d="M46 92l22 6-30 7 40 8"/>`;

export const drawings = [bigBen, colosseum, tianTanBuddha, brandenburgGate, potalaPalace];
