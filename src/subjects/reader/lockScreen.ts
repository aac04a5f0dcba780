import { drawings } from "../../controls/icons/iconDrawings.ts";
import { topicIcon } from "../../controls/index.ts";
import type { LearningText } from "../../rules/texts/texts.ts";
import { levelName, levelPalette } from "../../rules/words/hskLevels.ts";
import type { Listening } from "./listening.ts";

const SIZE = 200;
const INNER = 160;

/** The topic of the text on the colour of its level, since lock screens only take pictures. */
function renderArtImage({ category, hskLevel }: LearningText): string | undefined {
  const canvas = document.createElement("canvas");
  canvas.width = canvas.height = SIZE;
  const context = canvas.getContext("2d");
  if (!context) return undefined;
  const [strong, light] = levelPalette(hskLevel);
  context.fillStyle = light;
  context.fillRect(0, 0, SIZE, SIZE);
  context.translate((SIZE - INNER) / 2, (SIZE - INNER) / 2);
  context.scale(INNER / 256, INNER / 256);
  context.fillStyle = strong;
  context.fill(new Path2D(drawings[topicIcon(category)][1]));
  return canvas.toDataURL("image/png");
}

/** While a text is read aloud, the phone's lock screen shows it and can stop it. Returns what ends that. */
export function showOnLockScreen(text: LearningText, title: string, listening: Listening) {
  const { mediaSession } = navigator;
  if (!mediaSession) return () => {};
  const art = renderArtImage(text);
  mediaSession.metadata = new MediaMetadata({
    title,
    album: levelName(text.hskLevel),
    artist: "Vexilo",
    artwork: art ? [{ src: art, sizes: `${SIZE}x${SIZE}`, type: "image/png" }] : [],
  });
  // The phone says "pause" of whatever sounds, also of a single word: that must not begin the text.
  mediaSession.setActionHandler("play", () => listening.isOn || listening.toggle());
  mediaSession.setActionHandler("pause", listening.pause);
  return () => {
    mediaSession.metadata = null;
    mediaSession.setActionHandler("play", null);
    mediaSession.setActionHandler("pause", null);
  };
}
