import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { Icon, useChineseWriting, usePlaying } from "../../controls/index.ts";
import { isSoundLate } from "../../learner/sound/soundPlayer.ts";
import type { SpokenWord } from "../../rules/words/wordHere.ts";
import { useWordSound } from "../dictionary/index.ts";
import css from "./parts.module.css";

interface ListenProps {
  spoken: SpokenWord;
  /** With the tap, not with the sound: nobody waits for what can't be heard. */
  onHeard?: (() => void) | undefined;
  label?: string;
  className?: string | undefined;
  children: ReactNode;
}

/** Says a word when any part of it is tapped. */
export const Listen = observer(function Listen({
  spoken,
  onHeard,
  label,
  className = css.word,
  children,
}: ListenProps) {
  const { writtenHere } = useChineseWriting();
  const [isPlaying, play] = usePlaying(useWordSound(spoken, true));
  const listen = () => {
    onHeard?.();
    void play();
  };
  return (
    <button
      type="button"
      className={`${css.listen} ${className}`}
      data-playing={isPlaying || undefined}
      aria-label={`Listen to ${label ?? writtenHere({ ...spoken, form: "" })}`}
      onClick={listen}
    >
      {children}
      <span className={`round flat ${css.ear} ${isPlaying && isSoundLate() ? "busy" : ""}`}>
        <Icon name="speaker-high" filled />
      </span>
    </button>
  );
});
