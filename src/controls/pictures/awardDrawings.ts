/*
 * Holds the inner SVG markup of the award drawings, on a square of 120, keyed by the name under
 * which drawingOf looks them up. The strings have no svg element of their own, so whoever shows
 * them must supply one. Shapes carry class names instead of colours, and as SVG paints in the
 * order of writing, a later shape covers an earlier one.
 */
import type { AwardDrawing } from "../../rules/study/awardCatalogue.ts";

/**
 * The circle reaches down to 88, but the hills come after it and hide its lower part.
 */
const horizonHunter = `<circle class="lit" cx="60" cy="62" r="26"/><path class="lit line" stroke-width="4" stroke-linecap="round" d="M60 18v9M28 31l6 7M92 31l-6 7M14 60h9M106 60h-9"/>
<path class="far" d="M0 88 26 58l20 20 16-14 20 18 18-22 20 26v34H0z"/><path class="wall" d="M0 84q60-10 120 0v36H0z"/>
<path class="pale" d="M46 120q4-14 18-18 10-4-2-8-8-3-2-12h3q-3 6 6 9 16 6 4 14-8 5-7 15z"/>`;

const masterOfReading = `<path class="lit" d="M60 16l5.5 11.5 12.5 1.5-9 8.5 2.5 12.5L60 44l-11.5 6 2.5-12.5-9-8.5 12.5-1.5z"/>
<path class="deep" d="M14 56q26-6 46 6 20-12 46-6v42q-26-6-46 6-20-12-46-6z"/><path class="pale" d="M20 52q24-4 40 8v38q-18-10-40-6zM100 52q-24-4-40 8v38q18-10 40-6z"/>
<path class="wall line" stroke-width="2.5" d="M28 62q14 0 24 6M28 72q14 0 24 6M28 82q14 0 24 6M92 62q-14 0-24 6M92 72q-14 0-24 6M92 82q-14 0-24 6"/>`;

/**
 * Radius 33 over radius 40 leaves a rim 7 wide. The halves of the needle share the edge from 54,56
 * to 66,68, whose middle is the centre, 60,62.
 */
const passionateExplorer = `<circle class="deep" cx="60" cy="62" r="40"/><circle class="pale" cx="60" cy="62" r="33"/><path class="deep" d="M54 14h12v10H54z"/>
<path class="wall line" stroke-width="3" d="M60 32v6M60 86v6M30 62h6M84 62h6"/><path class="warm" d="M80 42 66 68l-12-12z"/><path class="wall" d="M40 82l14-26 12 12z"/><circle class="pale" cx="60" cy="62" r="3.5"/>`;

const streakChampion = `<path class="warm" d="M64 12q4 16 16 28 14 14 14 32 0 32-34 34-34-2-34-34 0-16 12-28 2 10 10 12 0-26 16-44z"/>
<path class="lit" d="M62 50q4 10 12 18 6 6 4 16-3 16-18 18-16-2-18-18 0-10 8-16 2 6 6 6 0-14 6-24z"/><path class="pale" d="M61 78q9 9 7 16-2 6-8 6t-8-6q-1-8 9-16z"/>`;

const timeTitan = `<path class="deep" d="M30 14h60v9H30zM30 98h60v9H30z"/><path class="pale" d="M36 23h48q0 26-18 38 18 12 18 37H36q0-25 18-37-18-12-18-38z"/>
<path class="lit" d="M41 36h38q-4 14-19 22-15-8-19-22zM40 98q4-14 20-20 16 6 20 20z"/><path class="lit line" stroke-width="2.5" d="M60 56v26"/><path class="wall line" stroke-width="3" d="M36 23q0 26 18 38-18 12-18 37M84 23q0 26-18 38 18 12 18 37"/>`;

/**
 * The Record type makes the compiler ask for a drawing as soon as AwardDrawing gains a name.
 */
export const awardDrawings: Readonly<Record<AwardDrawing, string>> = {
  horizonHunter,
  masterOfReading,
  passionateExplorer,
  streakChampion,
  timeTitan,
};
