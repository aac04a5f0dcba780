/** How the texts of a section stand: one, then pairs, with reviews between them and always one at the end. */

export interface PathRow {
  /** Places of one or two texts within the section; of a review those whose words it brings back. */
  readonly texts: readonly number[];
  /** The first review of a section is 1. */
  readonly review?: number;
  /** The review right before the row. */
  readonly after?: number;
}

const FIRST = [1, 2, 2];
/** Newcomers get two rounds before their first review. */
const FIRST_OF_ALL = [...FIRST, ...FIRST];
const LATER = [2, 2];

const range = (from: number, to: number) => Array.from({ length: to - from }, (_, index) => from + index);

export function rowsOf(hskLevel: number, section: string, texts: number): PathRow[] {
  const rows: PathRow[] = [];
  let widths = hskLevel === 1 && section === "0" ? FIRST_OF_ALL : FIRST;
  let index = 0;
  for (let review = 0; index < texts; review++) {
    const start = index;
    for (const width of widths) {
      if (index === texts) break;
      const end = Math.min(index + width, texts);
      rows.push({ texts: range(index, end), ...(index === start && review > 0 && { after: review }) });
      index = end;
    }
    rows.push({ review: review + 1, texts: range(Math.max(start, index === 5 ? 0 : index - 4), index) });
    widths = LATER;
  }
  return rows;
}

/** Reviews keep their progress under these ids: "3-0-1" is the first one in the first section of HSK 3. */
export const reviewId = (hskLevel: number, section: string, review: number) =>
  `${hskLevel}-${section}-${review}`;

/** The reviews of each section, by its place. */
export const reviewsOf = (hskLevel: number, sizes: readonly number[]) =>
  Object.fromEntries(
    sizes.map((size, index) => {
      const section = String(index);
      const reviews = rowsOf(hskLevel, section, size).flatMap(({ review = [] }) => review);
      return [section, reviews.map((review) => reviewId(hskLevel, section, review))];
    }),
  );

/**
 * Whether a row can be opened. A review right before it that was begun wants to be finished before the path goes on;
 * `completionOf` tells of each review how far it is, if it was begun.
 */
export function isRowOpen(
  { texts, review, after }: PathRow,
  completions: readonly number[],
  completionOf: (review: number) => number | undefined,
): boolean {
  const before = after && completionOf(after);
  if (before !== undefined) return before === 1;
  return isRowReached(completions, review ? texts.at(-1)! + 1 : texts[0]!);
}

/** A row or a review opens when the two texts before it are complete. */
export const isRowReached = (completions: readonly number[], index: number) =>
  completions.slice(Math.max(0, index - 2), index).every((completion) => completion === 1);
