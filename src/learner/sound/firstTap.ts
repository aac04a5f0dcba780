import { openCues } from "./cues.ts";
import { chineseVoice, phoneVoice } from "./phoneVoice.ts";
import { openAudio } from "./soundPlayer.ts";

/** Phones let a page sound by itself only with what was used in a tap: the first one opens all three. */
export function openSoundsAtFirstTap() {
  chineseVoice();
  const open = () => {
    phoneVoice.open();
    openAudio();
    openCues();
  };
  // Before the button itself hears of it, which may want to sound at once. Keys click as well.
  window.addEventListener("click", open, { capture: true, once: true });
}
