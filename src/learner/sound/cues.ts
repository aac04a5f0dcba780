/**
 * Short sounds that praise or announce, made on the spot: there is nothing to load, and they play without a
 * connection.
 */
export type Cue = "right" | "done" | "new";

/** Frequency and start of each tone, in hertz and seconds. */
const TONES: Readonly<Record<Cue, readonly (readonly [number, number])[]>> = {
  right: [
    [784, 0],
    [1175, 0.09],
  ],
  new: [
    [880, 0],
    [1319, 0.07],
  ],
  done: [
    [523, 0],
    [659, 0.12],
    [784, 0.24],
    [1047, 0.36],
  ],
};
const VOLUME: Readonly<Record<Cue, number>> = { right: 0.12, new: 0.06, done: 0.15 };
const FADES = 0.35;

export function playCue(cue: Cue) {
  if (!("AudioContext" in globalThis)) return;
  const context = new AudioContext();
  const begin = context.currentTime + 0.02;
  const tones = TONES[cue];
  for (const [place, [frequency, after]] of tones.entries()) {
    const tone = new OscillatorNode(context, { type: "triangle", frequency });
    const loudness = new GainNode(context, { gain: 0 });
    const start = begin + after;
    loudness.gain.setValueAtTime(0, start);
    loudness.gain.linearRampToValueAtTime(VOLUME[cue], start + 0.01);
    loudness.gain.exponentialRampToValueAtTime(0.0001, start + FADES);
    tone.connect(loudness).connect(context.destination);
    tone.start(start);
    tone.stop(start + FADES);
    if (place === tones.length - 1) tone.addEventListener("ended", () => void context.close());
  }
}
