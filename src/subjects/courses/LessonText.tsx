import type { ReactNode } from "react";
import { HanRunText, useChineseWriting } from "../../controls/index.ts";
import { CoursePart, type CoursePartProps } from "./CoursePart.tsx";
import css from "./parts.module.css";

/** Screen readers go on from here, unless somebody is further already. */
function readFrom(heading: HTMLElement | null) {
  if (heading && document.activeElement?.contains(heading)) heading.focus({ preventScroll: true });
}

/** Chinese in a plain text stands in the learner's font. */
const written = (text: ReactNode) => (typeof text === "string" ? <HanRunText text={text} /> : text);

/** The heading of a page. `plain`: a sentence that says what to do, where the page has no title. */
export const LessonTitle = ({
  at,
  children,
  plain,
}: Omit<CoursePartProps, "above"> & { plain?: boolean }) => (
  <h1
    // Once it has appeared; at once with reduced motion.
    ref={readFrom}
    onAnimationStart={({ currentTarget }) => readFrom(currentTarget)}
    tabIndex={-1}
    className={`${css.part} ${plain ? css.text : css.title}`}
    style={{ "--at": `${at}s` }}
  >
    {written(children)}
  </h1>
);

export const LessonText = ({ at, children }: Pick<CoursePartProps, "at" | "children">) => (
  <CoursePart at={at} className={css.text}>
    {written(children)}
  </CoursePart>
);

/** The words that matter, in the colour of the level or of a part of a syllable. */
export const HighlightedText = ({
  children,
  colour = "term",
}: {
  children: ReactNode;
  colour?: "term" | "initial" | "final" | "tone";
}) => <b className={css[colour]}>{children}</b>;

/** In the script that the learner reads. */
export function BigCharacters({ children }: { children: string }) {
  const { lang, toPreferredScript } = useChineseWriting();
  return (
    <span lang={lang} className={css.big}>
      {toPreferredScript(children)}
    </span>
  );
}
