/**
 * Short sounds that praise or announce, made on the spot: there is nothing to load, and they play without a
 * connection.
 */
export type Cue = "right" | "done" | "new";

/** Frequency and start of each tone, in hertz and seconds. */
const NOTES: Readonly<Record<Cue, readonly (readonly [number, number])[]>> = {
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

/** What can't sound by then would come with a later tap, and praise something else. */
const LATE = 300;

/** One for all cues: phones let what was used in a tap go on by itself, but no new one. */
let context: AudioContext | undefined;
let underWay = 0;

/** Running, it would keep the loudspeaker awake. */
const rest = () => void (underWay === 0 && context?.suspend());

/** To be called within a tap. */
export function openCues() {
  if (!("AudioContext" in globalThis)) return;
  context ??= new AudioContext();
  context.resume().then(rest, () => {});
}

export function playCue(cue: Cue) {
  openCues();
  if (!context) return;
  underWay += 1;
  const finish = () => {
    underWay -= 1;
    rest();
  };
  const asked = performance.now();
  const start = () => (performance.now() - asked < LATE ? sound(context!, cue, finish) : finish());
  context.resume().then(start, finish);
}

function sound(context: AudioContext, cue: Cue, finish: () => void) {
  const begin = context.currentTime + 0.02;
  const tones = NOTES[cue];
  for (const [index, [frequency, after]] of tones.entries()) {
    const tone = new OscillatorNode(context, { type: "triangle", frequency });
    const loudness = new GainNode(context, { gain: 0 });
    const start = begin + after;
    loudness.gain.setValueAtTime(0, start);
    loudness.gain.linearRampToValueAtTime(VOLUME[cue], start + 0.01);
    loudness.gain.exponentialRampToValueAtTime(0.0001, start + FADES);
    tone.connect(loudness).connect(context.destination);
    tone.start(start);
    tone.stop(start + FADES);
    if (index === tones.length - 1) tone.addEventListener("ended", finish);
  }
}
