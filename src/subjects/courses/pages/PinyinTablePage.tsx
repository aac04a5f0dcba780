import { MOMENTS } from "../courseMoments.ts";
import { CoursePart } from "../CoursePart.tsx";
import { HighlightedText, LessonText, LessonTitle } from "../LessonText.tsx";
import { StepContinueButton } from "../StepContinueButton.tsx";
import css from "./pages.module.css";

const INITIALS = "b p m f d t n l g k h j q x z c s r zh ch sh y w".split(" ");
const FINALS = (
  "a o e i u ü ai ao an ang ou ong ei en eng er ia iao iang ian ie iu in ing iong ua uai uan uang uo ui un " +
  "üe üan ün"
).split(" ");

/** All initials and finals, for the curious. */
export function PinyinTablePage() {
  const at = MOMENTS.table;
  return (
    <>
      <LessonTitle plain at={at.text}>
        For those who are interested, there are in total {INITIALS.length}{" "}
        <HighlightedText colour="initial">initials</HighlightedText> (2 semi vowels) and {FINALS.length}{" "}
        <HighlightedText colour="final">finals</HighlightedText>, shown below:
      </LessonTitle>
      <CoursePart at={at.table} className={css.tables}>
        <Sounds label="Initials" sounds={INITIALS} />
        <Sounds label="Finals" sounds={FINALS} />
      </CoursePart>
      <LessonText at={at.closing}>
        <HighlightedText colour="initial">Don't worry!</HighlightedText> Rather than memorizing the table, our
        approach ensures you'll learn these naturally as you expand your vocabulary!
      </LessonText>
      <StepContinueButton at={at.button} />
    </>
  );
}

const Sounds = ({ label, sounds }: { label: string; sounds: readonly string[] }) => (
  <ul aria-label={label} className={css.sounds}>
    {sounds.map((sound) => (
      <li key={sound}>{sound}</li>
    ))}
  </ul>
);
