import { HILLS, MEADOW, TOWN } from "./grounds.ts";

const minaret = (x: number, top: number) =>
  `<path class="pale" d="M${x - 2.5} 100V${top + 12}l2.5-12 2.5 12v${88 - top}z"/><path class="deep line" stroke-width="2" d="M${x - 4} ${top + 22}h8M${x - 4} ${top + 38}h8"/>`;
const blueMosque = `${minaret(12, 24)}${minaret(30, 14)}${minaret(90, 14)}${minaret(108, 24)}
<path class="wall" d="M24 102V82q2-10 12-12 2-18 24-18t24 18q10 2 12 12v20z"/>
<path class="deep" d="M40 62q2-22 20-22t20 22zM26 80q2-12 14-12t13 12zM67 80q1-12 13-12t14 12zM46 74q2-10 14-10t14 10z"/>
<path class="lit line" stroke-width="2" d="M60 32v9"/><path class="lit line" stroke-width="5" stroke-dasharray="3 4" d="M45 66h8M68 66h8"/>
<path class="pale line" stroke-width="8" stroke-dasharray="4 5" d="M30 90h62"/>${MEADOW}`;

const onion = (x: number, y: number, size: number, kind: string) =>
  `<g transform="translate(${x} ${y}) scale(${size})"><path class="${kind}" d="M0-14q1 5 6 8 7 5 3 12H-9q-4-7 3-12 5-3 6-8z"/><path class="pale line" stroke-width="1.8" d="M-4-5q-3 5 0 11M4-5q3 5 0 11M0-9V6"/><path class="lit line" stroke-width="1.6" d="M0-20v7M-2.5-17.500h5"/></g>`;
const saintBasilsCathedral = `${TOWN}
<path class="wall" d="M52 100V52l8-24 8 24v48zM32 100V62h13v38zM75 100V62h13v38zM18 100V76h13v24zM89 100V76h13v24z"/>
<path class="deep" d="M52 54l8-26 8 26zM16 90h88v12H16z"/><path class="pale line" stroke-width="2" d="M54 48h12M56 42h8"/>
${onion(60, 24, 0.7, "lit")}${onion(38.5, 56, 0.95, "deep")}${onion(81.5, 56, 0.95, "warm")}${onion(24.5, 71, 0.85, "warm")}${onion(95.5, 71, 0.85, "deep")}
<path class="pale line" stroke-width="9" stroke-dasharray="4 5" d="M21 96h80"/><path class="lit" d="M56 82V68q4-6 8 0v14z"/>${MEADOW}`;

const moai = (x: number, y: number, size: number) =>
  `<g transform="translate(${x} ${y}) scale(${size})"><path class="wall" d="M-15-50q15-8 30 0l3 26-4 20q-2 8 6 14v40h-40V10q8-6 6-14l-4-20z"/>
<path class="deep" d="M-16-38q16-7 32 0l1 7q-6-3-13-2l3 17q-7 5-14 0l3-17q-7-1-13 2zM-8-9q8-3 16 0v4q-8-2-16 0z"/><path class="deep" d="M14-50q1 0 1 0l3 26-4 20q-2 8 6 14v40h-7V12q-5-10-1-20l2-16z"/></g>`;
const easterIslandMoai = `<path class="far" d="M0 86q60-8 120 0v30H0z"/>${moai(22, 74, 0.62)}${moai(98, 74, 0.62)}${moai(60, 72, 1)}
<path class="ground" d="M0 100q60-10 120 0v20H0z"/><path class="pale line" stroke-width="2" d="M30 108l2-4M35 109l1-4M84 110l2-4M90 109v-4"/>`;

const colossus = (x: number) =>
  `<g transform="translate(${x})"><path class="deep" d="M-7 48l2-12q5-6 10 0l2 12z"/><path class="pale" d="M-4 40q4-3 8 0v5q-4 6-8 0zM-3 32h6l-1-5h-4zM-8 52q8-5 16 0l1 18h-3l-1 30h-4V78h-2v22h-4l-1-30h-3z"/><path class="wall" d="M-5 58h2v10h-2zM3 58h2v10H3z"/></g>`;
const abuSimbel = `<path class="wall" d="M-4 104 8 22q52-10 104 0l12 82z"/><path class="deep" d="M8 22q52-10 104 0v5q-52-10-104 0zM4 88h112v14H4z"/>
${colossus(20)}${colossus(40)}${colossus(80)}${colossus(100)}<path class="deep" d="M53 102V66h14v36z"/><path class="lit" d="M56 102V70h8v32z"/><circle class="lit" cx="60" cy="46" r="5"/>
<path class="ground" d="M0 99h120v21H0z"/>`;

const burjKhalifa = `${TOWN}
<path class="wall" d="M59 4h2l1 20h3v14h4v16h4v14h5v16h5v18H37V84h5V68h5V54h4V38h4V24h3z"/>
<path class="deep" d="M60 4h1l1 20h3v14h4v16h4v14h5v16h5v18H60z"/><path class="pale line" stroke-width="1.6" stroke-dasharray="5 3" d="M55 44v56M49 60v40M43 74v26"/><path class="lit line" stroke-width="1.6" stroke-dasharray="3 5" d="M65 44v56M71 60v40M77 74v26"/>
${MEADOW}<path class="pale line" stroke-width="2" d="M34 106h22M64 106h24M46 112h30"/>`;

const shaheedMinar = `${HILLS}<circle class="warm" cx="60" cy="54" r="19"/>
<g class="pale line" stroke-width="4"><path d="M12 100V70h13v30M30 100V58h13v42M77 100V58h13v42M95 100V70h13v30M48 100V48l4-18h16l4 18v52"/></g>
<g class="pale line" stroke-width="2"><path d="M18.5 70v30M36.5 58v42M83.5 58v42M101.5 70v30M60 30v70"/></g>
<path class="deep" d="M4 96h112v6H4z"/>${MEADOW}<path class="pale line" stroke-width="2" d="M34 106h52M40 111h40"/>`;

export const drawings = [
  blueMosque,
  saintBasilsCathedral,
  easterIslandMoai,
  abuSimbel,
  burjKhalifa,
  shaheedMinar,
];
