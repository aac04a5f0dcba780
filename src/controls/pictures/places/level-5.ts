import { HILLS, MEADOW, TOWN, WATER } from "./grounds.ts";

const spire = (x: number, top: number, kind: string) =>
  `<path class="${kind}" d="M${x - 6} 90V${top + 32}q1-20 6-32 5 12 6 32V90z"/><circle class="lit" cx="${x}" cy="${top}" r="2.5"/>
<path class="pale line" stroke-width="3" stroke-dasharray="3 4" d="M${x} ${top + 16}V88"/>`;
const sagradaFamilia = `${spire(60, 14, "deep")}${spire(30, 36, "wall")}${spire(44, 24, "wall")}${spire(76, 24, "wall")}${spire(90, 36, "wall")}
<path class="deep" d="M24 102V78l12-8 12 8 12-12 12 12 12-8 12 8v24z"/><path class="lit" d="M55 102V86q5-8 10 0v16z"/><path class="wall" d="M32 102V88q4-7 8 0v14zM80 102V88q4-7 8 0v14z"/><circle class="pale" cx="60" cy="76" r="3.5"/>${MEADOW}`;

const goldenGateBridge = `<path class="far" d="M0 84q16-18 34-8l10 8v16H0zM120 70q-20 0-30 14l-6 16h36z"/>${WATER}
<path class="deep line" stroke-width="2.5" d="M-4 52q18 8 34-30 30 72 60 0 12 34 34 36"/>
<path class="deep line" stroke-width="1.2" d="M38 39v39M46 52v26M54 57v21M62 57v21M70 53v25M78 42v36M20 42v36M10 50v28M100 42v36M110 52v26"/>
<path class="wall" d="M26 18h8v86h-8zM86 18h8v86h-8z"/><path class="deep" d="M-2 76h124v6H-2zM24 34h12v4H24zM84 34h12v4H84zM24 54h12v4H24zM84 54h12v4H84zM24 98h12v8H24zM84 98h12v8H84z"/>`;

const gherkin = `${TOWN}
<path class="wall" d="M60 10q20 22 21 54 0 24-8 38H47q-8-14-8-38 1-32 21-54z"/>
<path class="deep line" stroke-width="3" d="M53 20q22 14 27 36M46 32q26 20 35 42M41 48q26 24 37 46M39 66q16 20 26 36M67 20q-22 14-27 36M74 32q-26 20-35 42M79 48q-26 24-37 46M81 66q-16 20-26 36"/>
<path class="lit" d="M60 10q6 6 10 14H50q4-8 10-14z"/>${MEADOW}`;

const leaningTowerOfPisa = `${HILLS}<path class="pale" d="M84 100V84h4v-6q8-10 16 0v6h16v16z"/><path class="wall" d="M88 78q8-14 16 0z"/>
<g transform="rotate(9 58 100)"><path class="pale" d="M42 102V36h32v66zM47 36V22h22v14z"/>
<path class="wall line" stroke-width="7" stroke-dasharray="3.5 3.2" d="M43.5 44h30M43.5 55h30M43.5 66h30M43.5 77h30M43.5 88h30M49 30h19"/>
<path class="deep line" stroke-width="2.5" d="M40 37.500h36M40 49.500h36M40 60.500h36M40 71.500h36M40 82.500h36M40 95h36M45 23h26"/>
<path class="lit line" stroke-width="2" d="M58 12v10"/><path class="lit" d="M58 11h9l-3 3 3 3h-9z"/></g>${MEADOW}`;

const monumentOfIndependence = `${HILLS}
<path class="deep" d="M60 8l4 12h-8z"/><path class="wall" d="M52 20h16l3 12H49zM47 34h26l3 14H44zM42 50h36l3 16H39zM36 68h48v34H36z"/>
<path class="deep" d="M44 34l4-7 4 5 4-7 4 6 4-6 4 7 4-5 4 7zM38 50l5-8 5 6 6-8 6 7 6-7 6 8 5-6 5 8zM32 68l6-9 6 7 8-9 8 8 8-8 8 9 6-7 6 9z"/>
<path class="lit" d="M53 102V84q7-10 14 0v18z"/><path class="deep" d="M40 76h7v26h-7zM73 76h7v26h-7zM28 98h64v6H28z"/>${MEADOW}`;

const memorialHall = `<path class="far" d="M0 86q30-16 60-8t60 0v40H0z"/>
<path class="pale" d="M30 60h60l4 28H26zM10 96l8-10h84l8 10v8H10z"/>
<path class="deep" d="M24 62q10-3 14-10h44q4 7 14 10-18 3-36 3t-36-3zM32 50q10-3 14-12l14-8 14 8q4 9 14 12-14 3-28 3t-28-3z"/>
<circle class="lit" cx="60" cy="27" r="4"/><path class="lit" d="M58 20h4l-1 5h-2zM53 88V74q7-9 14 0v14z"/>
<path class="wall" d="M48 86h24l6 20H42z"/><path class="pale line" stroke-width="2" d="M48 90h24M46 95h28M45 100h30"/>${MEADOW}`;

export const drawings = [
  sagradaFamilia,
  goldenGateBridge,
  gherkin,
  leaningTowerOfPisa,
  monumentOfIndependence,
  memorialHall,
];
