/*
 * Holds the landmarks of the fourth level as inner SVG markup for a square of 120. They are built
 * from background to foreground like those of the other levels, mostly mirrored around x = 60. One
 * of them is put together from a smaller piece that is used twice.
 */
import { HILLS, MEADOW, TOWN, WATER } from "./grounds.ts";

/**
 * The bars of the glass start at the quarters of the slopes: 33,91.5, then 42,79, then 51,66.5,
 * with their mirror images on the right. If the pyramid changes, these points have to be worked
 * out again. The ground from 102 down covers its foot at 104.
 */
const louvre = `<path class="wall" d="M0 100V64h14l4-14h16l4 14h44l4-14h16l4 14h14v36z"/><path class="deep" d="M16 62l4-14h12l4 14zM84 62l4-14h12l4 14zM0 62h120v4H0z"/>
<path class="deep line" stroke-width="9" stroke-dasharray="4 5" d="M3 76h116"/>
<path class="lit" d="M24 104 60 54l36 50z"/><path class="pale" d="M60 54l36 50H70z"/>
<path class="deep line" stroke-width="1.5" d="M24 104 60 54l36 50M42 79l18 25M33 91.500l9 12.500M78 79 60 104M87 91.5 78 104M51 66.5 78 104M69 66.5 42 104M60 54v50"/>
<path class="ground" d="M0 102h120v18H0z"/>`;

/**
 * The island comes after the water, which is filled from 96 down and would hide it.
 */
const statueOfLiberty = `${TOWN}
<path class="deep" d="M42 104l4-18h28l4 18zM46 82h28v6H46z"/>
<path class="wall" d="M48 84l3-32q1-8 9-8t9 8l3 32z"/><path class="wall line" stroke-width="6" d="M67 50 76 26"/>
<path class="deep line" stroke-width="2" d="M56 54l-2 28M62 50q3 16 2 32M68 60l1 22"/>
<circle class="wall" cx="60" cy="37" r="7.5"/><path class="deep line" stroke-width="2.5" d="M52 33l-7-4M54 30l-5-7M58 28l-1-8M63 28l3-7"/><path class="deep" d="M52 36q0-9 8-9t8 9q-8-4-16 0z"/>
<path class="deep" d="M71 20h12l-3 6h-6z"/><path class="lit" d="M77 4q8 8 4 15h-8q-4-6 4-15z"/>
<path class="pale" d="M43 56l9-3 3 13-9 3z"/>${WATER}<path class="ground" d="M30 104q30-10 60 0z"/>`;

/**
 * Paired parts add up to 120: the left tower stands from 14 to 20, the right one from 100 to 106.
 * The path in front lies on the meadow and so follows it.
 */
const tajMahal = `<path class="pale" d="M14 98V46q3-7 6 0v52zM100 98V46q3-7 6 0v52zM30 98V62h60v36z"/>
<path class="pale" d="M60 16q1 7 9 13 12 9 8 23H43q-4-14 8-23 8-6 9-13zM36 62q-5-8 3-13 7 5 3 13zM84 62q5-8-3-13-7 5-3 13z"/>
<path class="wall" d="M50 98V72q10-16 20 0v26zM35 78q4-7 8 0v8h-8zM77 78q4-7 8 0v8h-8zM35 90h8v8h-8zM77 90h8v8h-8zM44 52h32v4H44z"/>
<path class="deep" d="M54 98V78q6-10 12 0v20z"/><path class="lit line" stroke-width="2" d="M60 9v9M39 46v4M81 46v4M17 40v4M103 40v4"/>
<path class="deep" d="M8 96h104v5H8z"/>${MEADOW}<path class="pale" d="M54 104h12l4 16H50z"/>`;

/**
 * The meadow comes last and covers the foot of the tower, which ends at 102.
 */
const cnTower = `<path class="far" d="M0 100V70h12v10h8V58h12v42zM120 100V74h-12v-12H96v22h-8v16z"/><path class="pale" d="M70 100q2-20 22-20t22 20z"/><path class="wall line" stroke-width="1.5" d="M92 80v20M81 83q-2 8-2 17M103 83q2 8 2 17"/>
<path class="wall" d="M48 102q8-20 9-56h6q1 36 9 56z"/><path class="deep line" stroke-width="2" d="M60 50v50"/>
<path class="deep line" stroke-width="2.5" d="M60 6v22"/><path class="wall" d="M57 22h6v16h-6z"/>
<path class="deep" d="M44 40h32l-5 9H49zM50 33h20l4 7H46z"/><path class="lit line" stroke-width="3" stroke-dasharray="3 2" d="M47 42h28"/>${MEADOW}`;

/**
 * A single tower in coordinates of its own, 24 wide from x = 0, so it isn't a drawing for the list
 * below.
 */
const petronasTower = `<path class="wall" d="M0 100V54h3V40h3V30h3l3-14 3 14h3v10h3v14h3v46z"/><path class="deep line" stroke-width="2" d="M12 8v12"/>
<path class="deep line" stroke-width="2.5" d="M6 40h12M3 54h18M0 64h24M0 72h24M0 80h24M0 88h24M9 30h6"/>`;
/**
 * Moved by 28 and 68, the towers fill 28 to 52 and 68 to 92, evenly around 60. The bridge from 51
 * to 69 reaches 1 into both, so no gap shows, and its struts meet at its lower edge, 71.
 */
const petronasTowers = `${HILLS}<g transform="translate(28)">${petronasTower}</g><g transform="translate(68)">${petronasTower}</g>
<path class="lit" d="M51 66h18v5H51z"/><path class="deep line" stroke-width="2" d="M52 82l8-11 8 11"/>${MEADOW}`;

/**
 * The plinth starts at 92 and covers the lower edge of the figure at 94; the meadow then covers
 * the foot of the plinth.
 */
const kamakuraBuddha = `<path class="far" d="M4 100q-8-22 6-32 2-20 16-14 12 6 6 22 8 14-4 24zM116 100q8-22-6-32-2-20-16-14-12 6-6 22-8 14 4 24z"/>
<path class="wall" d="M60 18q14 0 14 16 0 9-4 14 20 4 22 26 8 4 8 12-4 8-16 8H36q-12 0-16-8 0-8 8-12 2-22 22-26-4-5-4-14 0-16 14-16z"/>
<path class="deep" d="M60 16q15 0 15 17-7-7-15-7t-15 7q0-17 15-17z"/><path class="deep line" stroke-width="2" d="M52 38q2.5 2 5 0M63 38q2.5 2 5 0M57 45q3 2 6 0M50 50q10 14 20 0M44 54q-2 18 8 26M76 54q2 18-8 26M30 84q16 8 30 2 14 6 30-2"/>
<ellipse class="pale" cx="60" cy="81" rx="10" ry="5"/><circle class="lit" cx="60" cy="31" r="1.8"/>
<path class="deep" d="M22 92h76v10H22z"/>${MEADOW}`;

/**
 * An entry put in the middle would move the later ones to other sections. petronasTower is left
 * out on purpose of its size: only the finished pair belongs here.
 */
export const drawings = [louvre, statueOfLiberty, tajMahal, cnTower, petronasTowers, kamakuraBuddha];
