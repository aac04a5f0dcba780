/*
 * Holds the landmarks of the first level as inner SVG markup for a square of 120. Shapes are
 * painted in the order of writing, from the background to the ground, and carry classes instead of
 * colours.
 */
import { HILLS, MEADOW } from "./grounds.ts";

/**
 * The battlements are the line of the wall once more, 4 higher and dashed. Both run from -2 to
 * 122, so their ends lie outside the square.
 */
const greatWall = `<path class="far" d="M0 76l26-24 20 16 32-34 42 38v48H0z"/>
<path class="wall" d="M0 94q18-26 40-26 14 0 24 12 14-20 32-20 14 0 24 8v52H0z"/>
<path class="deep line" stroke-width="5" d="M-2 94q18-26 42-26 14 0 24 12 14-20 32-20 14 0 26 9"/>
<path class="deep line" stroke-width="5" stroke-dasharray="4 3.5" d="M-2 90q18-26 42-26 14 0 24 12 14-20 32-20 14 0 26 9"/>
<path class="deep" d="M27 38h5v4h5v-4h5v4h5v-4h5v10h-3v24H30V48h-3zM86 30h4v4h4v-4h4v4h4v-4h4v9h-2v24H88V39h-2z"/>
<path class="lit" d="M36 64v-9q3.5-6 7 0v9zM93 55v-8q3-5 6 0v8z"/>
<path class="ground" d="M0 108q40-16 70-6t50-8v26H0z"/>`;

/**
 * The columns are a single line: 18 thick, with dashes of 2 and gaps of 8.
 */
const forbiddenCity = `${HILLS}
<path class="pale" d="M12 90h96v12H12zM22 82h76v10H22z"/><path class="wall" d="M30 62h60v20H30zM40 46h40v8H40z"/>
<path class="pale line" stroke-width="18" stroke-dasharray="2 8" d="M36 73h50"/>
<path class="lit" d="M54 68h12v14H54z"/>
<path class="deep" d="M18 66q11-3 15-13h54q4 10 15 13zM29 50q9-3 12-14h38q3 11 12 14z"/>
<path class="lit line" stroke-width="3" d="M40 35h40"/><path class="deep line" stroke-width="2" d="M52 102v-20M68 102v-20"/>
${MEADOW}`;

/**
 * The figure in front reaches the lower edge at 120, so no ground is drawn.
 */
const terracottaArmy = `<g class="far"><circle cx="20" cy="52" r="9"/><circle cx="100" cy="52" r="9"/><path d="M14 40h12v8H14zM94 40h12v8H94zM2 110V76q2-12 18-14 16 2 18 14v34zM82 110V76q2-12 18-14 16 2 18 14v34z"/></g>
<path class="wall" d="M24 120V88q2-20 24-24h24q22 4 24 24v32z"/>
<path class="deep" d="M38 120V72l14-8q8 9 16 0l14 8v48z"/>
<path class="wall line" stroke-width="3" stroke-dasharray="7 3" d="M40 82h40M40 91h40M40 100h40M40 109h40"/>
<path class="wall" d="M54 54h12v12q-6 6-12 0z"/>
<path class="wall" d="M46 38q0-12 14-12t14 12v8q-2 15-14 15t-14-15z"/>
<path class="deep" d="M60 47q6-1 9 4-5 0-9-2-4 2-9 2 3-5 9-4zM45 42q-1-18 15-18t15 18q-4-8-15-8t-15 8zM60 12q9 0 8 13H52q-1-13 8-13z"/>
<path class="deep line" stroke-width="2" d="M51 41h5M64 41h5M57 53q3 2 6 0"/>`;

/**
 * The order is the order of sections: drawingOf takes place 1 from index 0.
 */
export const drawings = [greatWall, forbiddenCity, terracottaArmy];
