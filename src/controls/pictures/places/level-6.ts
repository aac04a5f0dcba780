import { HILLS, MEADOW, WATER } from "./grounds.ts";

const shwedagonPagoda = `${HILLS}
<path class="lit" d="M60 6q1 16 4 26 3 10 8 14 2 18 12 30l8 12H28l8-12q10-12 12-30 5-4 8-14 3-10 4-26z"/>
<path class="deep line" stroke-width="2" d="M54 36h12M50 44h20M48 50h24M42 66h36M35 78h50"/>
<path class="wall" d="M24 86h72v14H24z"/><path class="deep" d="M18 96h84v8H18z"/>
<path class="lit" d="M18 96q1-10 4-18 3 8 4 18zM94 96q1-10 4-18 3 8 4 18zM34 92q1-7 3-12 2 5 3 12zM80 92q1-7 3-12 2 5 3 12z"/>${MEADOW}`;

const stonehenge = `<path class="far" d="M0 90q60-20 120 0v30H0z"/><g class="wall"><path d="M12 100l2-36h10l1 36zM36 100l1-36h10l2 36zM70 100l2-50h11l1 50zM96 100l1-50h10l3 50z"/></g>
<path class="deep" d="M9 56l42-1 1 9-42 1zM66 41l47 1 1 10-48-1zM20 64h4l1 36h-4zM44 64h3l2 36h-4zM79 51h4l1 49h-4zM104 52h3l3 48h-5z"/>
<path class="wall" d="M54 104l2-14h10l2 14z"/><path class="ground" d="M0 98q60-8 120 0v22H0z"/><path class="pale line" stroke-width="2" d="M22 106l2-4M27 107l1-3M84 108l2-4M90 109v-4M58 112l2-4"/>`;

const parthenon = `<path class="far" d="M0 104q10-24 30-22h60q20-2 30 22v16H0z"/>
<path class="deep" d="M24 58h72v32H24z"/><path class="pale line" stroke-width="32" stroke-dasharray="7 5.8" d="M24.5 74h72"/>
<path class="wall" d="M18 50h84v8H18zM18 88h84v6H18zM14 94h92v6H14z"/><path class="pale" d="M16 50 60 28l44 22z"/><path class="wall" d="M30 47 60 32l30 15z"/><path class="lit" d="M60 37l2 4 4 .5-3 3 1 2.500h-8l1-2.5-3-3 4-.500z"/>${MEADOW}`;

const lotusTemple = `${HILLS}
<path class="wall" d="M60 30q18 26 16 68H44q-2-42 16-68z"/>
<path class="pale" d="M30 44q22 10 28 54H34q-12-26-4-54zM90 44q-22 10-28 54h24q12-26 4-54z"/>
<path class="wall" d="M12 62q24 4 34 38H22Q8 86 12 62zM108 62q-24 4-34 38h24q14-14 10-38z"/>
<path class="pale" d="M60 52q15 20 12 48H48q-3-28 12-48z"/><path class="deep line" stroke-width="1.8" d="M60 52q15 20 12 48M60 52q-15 20-12 48M12 62q24 4 34 38M108 62q-24 4-34 38M30 44q12 6 19 22M90 44q-12 6-19 22"/>
<path class="lit" d="M54 100V88q6-8 12 0v12z"/>${MEADOW}<path class="pale line" stroke-width="2" d="M30 106h60M40 112h40"/>`;

const bud = (x: number, top: number, half: number) =>
  `<path d="M${x} ${top}q${half} 10 ${half} 26l2 8v40H${x - half - 2}V${top + 34}l2-8q0-16 ${half}-26z"/>`;
const angkorWat = `<path class="far" d="M4 100q-6-30 8-34 12 4 8 34zM116 100q6-30-8-34-12 4-8 34z"/>
<g class="wall">${bud(34, 42, 7)}${bud(86, 42, 7)}</g><g class="deep">${bud(60, 22, 9)}</g>
<path class="pale line" stroke-width="1.8" d="M52 40h16M51 48h18M50 56h20M28 58h12M27 66h14M80 58h12M79 66h14"/>
<path class="deep" d="M10 84h100v14H10zM46 72h28v14H46z"/><path class="lit" d="M55 98V82q5-7 10 0v16z"/>
<path class="wall line" stroke-width="8" stroke-dasharray="3 4" d="M14 92h38M70 92h38"/>${WATER}`;

const chichenItza = `<path class="far" d="M0 88q14-16 26-6 12-14 26 0h16q14-14 26 0 12-10 26 6v32H0z"/>
<path class="wall" d="M42 44h36v10H42zM36 54h48v11H36zM28 65h64v11H28zM20 76h80v12H20zM12 88h96v14H12z"/>
<path class="deep" d="M46 30h28v14H46zM43 28h34v4H43z"/><path class="lit" d="M56 44V36h8v8z"/>
<path class="pale" d="M52 44h16l6 58H46z"/><path class="deep line" stroke-width="1.8" d="M52 50h16M51 56h18M51 62h18M50 68h20M50 74h20M49 80h22M48 86h24M48 92h24"/>
<path class="deep line" stroke-width="2" d="M36 54h15M69 54h15M28 65h22M70 65h22M20 76h29M71 76h29M12 88h36M72 88h36"/>${MEADOW}`;

export const drawings = [shwedagonPagoda, stonehenge, parthenon, lotusTemple, angkorWat, chichenItza];
