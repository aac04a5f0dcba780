/** How the lessons of a section stand: one, then pairs, with reviews between them and always one at the end. */

export interface LessonRow {
  /** Places of one or two lessons within the section. */
  readonly lessons: readonly number[];
  /** The review right before the row. */
  readonly after?: number;
}

export interface ReviewRow {
  /** The first review of a section is 1. */
  readonly review: number;
  /** Places of the lessons whose words it brings back. */
  readonly of: readonly number[];
}

const FIRST = [1, 2, 2];
/** Newcomers get two rounds before their first review. */
const FIRST_OF_ALL = [...FIRST, ...FIRST];
const LATER = [2, 2];

const range = (from: number, to: number) => Array.from({ length: to - from }, (_, place) => from + place);

export function rowsOf(lessons: number, isFirstOfAll = false): (LessonRow | ReviewRow)[] {
  const rows: (LessonRow | ReviewRow)[] = [];
  let widths = isFirstOfAll ? FIRST_OF_ALL : FIRST;
  let place = 0;
  for (let review = 0; place < lessons; review++) {
    const start = place;
    for (const width of widths) {
      if (place === lessons) break;
      const end = Math.min(place + width, lessons);
      rows.push({ lessons: range(place, end), ...(place === start && review > 0 && { after: review }) });
      place = end;
    }
    rows.push({ review: review + 1, of: range(Math.max(start, place === 5 ? 0 : place - 4), place) });
    widths = LATER;
  }
  return rows;
}

/** Reviews keep their progress under these ids: "3-0-1" is the first one of the first section of HSK 3. */
export const reviewId = (section: string, review: number) => `${section}-${review}`;

/** The reviews of each section, which are counted from 0. */
export const reviewsOf = (level: number, sizes: readonly number[]) =>
  Object.fromEntries(
    sizes.map((size, section) => [
      section,
      rowsOf(size, level === 1 && section === 0).flatMap((row) =>
        "review" in row ? reviewId(`${level}-${section}`, row.review) : [],
      ),
    ]),
  );

/** A row or a review opens when the two lessons before it are complete. */
export const isReached = (completions: readonly number[], place: number) =>
  completions.slice(Math.max(0, place - 2), place).every((completion) => completion === 1);
