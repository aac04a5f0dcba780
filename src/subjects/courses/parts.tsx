/** What the pages of both courses are made of. */
import { createContext, use, type ReactNode } from "react";
import {
  Button,
  Dock,
  HanRunText,
  Icon,
  useChineseWriting,
  usePlaying,
  type ButtonProps,
} from "../../controls/index.ts";
import { useWord, useWordSound, WordPicture, type SpokenWord } from "../dictionary/index.ts";
import css from "./parts.module.css";

/** Turns to the next page; the last one closes the course. */
export const GoOnContext = createContext(() => {});

interface PartProps {
  /** Seconds until it appears. Nobody sees, reaches or hears it before. */
  at: number;
  children: ReactNode;
  /** Stands above the heading, which is read first all the same. */
  above?: boolean;
  className?: string | undefined;
}

export const Part = ({ at, children, above, className }: PartProps) => (
  <div
    className={[css.part, above && css.above, className].filter(Boolean).join(" ")}
    style={{ "--at": `${at}s` }}
  >
    {children}
  </div>
);

/** Screen readers go on from here, unless somebody is further already. */
function readFrom(heading: HTMLElement | null) {
  if (heading && document.activeElement?.contains(heading)) heading.focus({ preventScroll: true });
}

/** Chinese in a plain text stands in the learner's font. */
const written = (text: ReactNode) => (typeof text === "string" ? <HanRunText text={text} /> : text);

/** The heading of a page. `plain`: a sentence that says what to do, where the page has no title. */
export const LessonTitle = ({ at, children, plain }: Omit<PartProps, "above"> & { plain?: boolean }) => (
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

export const LessonText = ({ at, children }: Pick<PartProps, "at" | "children">) => (
  <Part at={at} className={css.text}>
    {written(children)}
  </Part>
);

/** The words that matter, in the colour of the level or of a part of a syllable. */
export const HighlightedText = ({
  children,
  colour = "term",
}: {
  children: ReactNode;
  colour?: "term" | "initial" | "final" | "tone";
}) => <b className={css[colour]}>{children}</b>;

/** The drawing that the dictionary has of a word. */
export function WordDrawing({ word }: { word: string }) {
  const icon = useWord(word)?.icon;
  return icon ? <WordPicture icon={icon} className={css.picture} /> : <span className={css.picture} />;
}

/** One of our own, beside a text that says the same. */
export const Drawing = ({ src }: { src: string }) => <img className={css.picture} src={src} alt="" />;

interface ListenProps {
  spoken: SpokenWord;
  /** With the tap, not with the sound: nobody waits for what can't be heard. */
  onHeard?: (() => void) | undefined;
  label?: string;
  className?: string | undefined;
  children: ReactNode;
}

/** Says a word when any part of it is tapped. */
export function Listen({
  spoken,
  onHeard,
  label = spoken.word,
  className = css.word,
  children,
}: ListenProps) {
  const [isPlaying, play] = usePlaying(useWordSound(spoken));
  const listen = () => {
    onHeard?.();
    void play();
  };
  return (
    <button
      type="button"
      className={`${css.listen} ${className}`}
      data-playing={isPlaying || undefined}
      aria-label={`Listen to ${label}`}
      onClick={listen}
    >
      {children}
      <span className={css.ear}>
        <Icon name="speaker-high" filled />
      </span>
    </button>
  );
}

/** In the script that the learner reads. */
export function BigCharacters({ children }: { children: string }) {
  const { lang, toPreferredScript } = useChineseWriting();
  return (
    <span lang={lang} className={css.big}>
      {toPreferredScript(children)}
    </span>
  );
}

interface StepContinueButtonProps extends Omit<ButtonProps, "children"> {
  at: number;
  children?: ReactNode;
  /** False until the learner has listened: the page then says what the button waits for. */
  isHeard?: boolean;
  /** There is more than one sound to hear. */
  several?: boolean;
}

/** The one button of a page. Disabled until the page's step is done. */
export function StepContinueButton({
  at,
  children = "Continue",
  onClick,
  isHeard,
  several = false,
  ...button
}: StepContinueButtonProps) {
  const goOn = use(GoOnContext);
  return (
    <>
      {isHeard !== undefined && (
        <Part at={at} className={isHeard ? `${css.waits} ${css.over}` : css.waits}>
          Tap {several && "every "}
          <Icon name="speaker-high" size="small" filled /> to go on
        </Part>
      )}
      <Dock>
        <Part at={at}>
          <Button wide onClick={onClick ?? goOn} disabled={isHeard === false} {...button}>
            {children}
          </Button>
        </Part>
      </Dock>
    </>
  );
}
