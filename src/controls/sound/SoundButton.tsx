import { observer } from "mobx-react-lite";
import { useRef, useState } from "react";
import { isSoundLate } from "../../learner/sound/soundPlayer.ts";
import { RoundButton } from "../buttons/RoundButton.tsx";

interface SoundButtonProps {
  /** Plays, and is done when the sound has ended or can't be heard. */
  play: () => Promise<unknown>;
  /** Read aloud: "Listen to 你好". */
  label?: string;
  /** huge: where the sound is what an exercise asks about */
  kind?: "floating" | "flat" | "huge";
}

/** Whether it plays, and what a tap does: a second one meanwhile does nothing. */
export function usePlaying(play: () => Promise<unknown>): [playing: boolean, start: () => Promise<void>] {
  const [playing, setPlaying] = useState(false);
  const underway = useRef(false);
  const start = async () => {
    if (underway.current) return;
    underway.current = true;
    setPlaying(true);
    try {
      await play();
    } finally {
      underway.current = false;
      setPlaying(false);
    }
  };
  return [playing, start];
}

/** Plays something. It shows when the sound is still on its way. */
export const SoundButton = observer(function SoundButton({
  play,
  label = "Listen",
  kind = "flat",
}: SoundButtonProps) {
  const [playing, start] = usePlaying(play);
  // The flat ones stand beside each word. All others are alone, and what they play also begins by itself.
  const isLate = isSoundLate() && (playing || kind !== "flat");
  return (
    <RoundButton
      icon="speaker-high"
      filled
      label={label}
      kind={kind === "huge" ? "filled" : kind}
      className={[kind === "huge" && "huge", isLate && "busy"].filter(Boolean).join(" ")}
      pressed={playing || undefined}
      onClick={() => void start()}
    />
  );
});
