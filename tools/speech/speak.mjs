/**
 * Reads pinyin aloud. A program of its own, since eSpeak NG is under the GPL: the server only exchanges
 * messages with it, one line of JSON each.
 *
 *   in:  {"voice": "F", "words": ["ni3hao3", ",", "da4wei4"]}
 *   out: {"starts": [50, 720, 730], "mp3": "<base64>"}
 *
 * Each entry of `words` is one word with tone digits, a mark (, . ? ! ;) or nothing. `starts` says for each
 * when it begins, in milliseconds.
 */

import { createInterface } from "node:readline";
import openSpeech from "@echogarden/espeak-ng-emscripten";
import { createMp3Encoder } from "wasm-media-encoders";

const VOICES = { F: "cmn-latn-pinyin+f3", M: "cmn-latn-pinyin+m3" };
/** Words per minute: clear enough for learners, who can slow it down further. */
const RATE = 130;
/** Players start an MP3 this much later than its first sample. */
const MP3_DELAY = 50;
const LOUDEST = 0.8;

const speech = new (await openSpeech()).eSpeakNGWorker();
const sampleRate = speech.get_samplerate();
speech.set_rate(RATE);

function speak({ voice, words }) {
  speech.set_voice(VOICES[voice] ?? VOICES.F);
  /** Where each entry stands in the text; the synthesiser counts from 1. */
  const places = new Map();
  let text = "";
  words.forEach((word, index) => {
    if (!/^[a-z0-9]+$/i.test(word)) {
      text += /^[,.?!;]$/.test(word) ? word : "";
      return;
    }
    if (text !== "") text += " ";
    places.set(text.length + 1, index);
    text += word;
  });
  const starts = words.map(() => undefined);
  const pieces = [];
  if (places.size > 0) {
    speech.synthesize(text, (samples, events) => {
      if (samples?.length > 0) pieces.push(Int16Array.from(samples));
      for (const { type, text_position: place, audio_position: start } of events ?? []) {
        if (type === "word" && places.has(place)) starts[places.get(place)] ??= start;
      }
      return false;
    });
  }
  const length = pieces.reduce((sum, piece) => sum + piece.length, 0);
  const samples = new Float32Array(length);
  let at = 0;
  for (const piece of pieces) {
    for (const sample of piece) samples[at++] = sample / 32768;
  }
  const peak = samples.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0);
  if (peak > 0) for (let index = 0; index < length; index++) samples[index] *= LOUDEST / peak;
  // A mark begins with the word after it, so that no mark is ever the word that sounds.
  let next = (length / sampleRate) * 1000;
  for (let index = words.length - 1; index >= 0; index--) next = starts[index] ??= next;
  return { samples, starts: starts.map((start) => Math.round(start + MP3_DELAY)) };
}

const encoder = await createMp3Encoder();

function toMp3(samples) {
  encoder.configure({ sampleRate, channels: 1, bitrate: 32 });
  // The encoder reuses its buffer: each part is copied.
  const parts = [Buffer.from(encoder.encode([samples])), Buffer.from(encoder.finalize())];
  return Buffer.concat(parts).toString("base64");
}

for await (const line of createInterface({ input: process.stdin })) {
  let answer;
  try {
    const { samples, starts } = speak(JSON.parse(line));
    answer = { starts, mp3: toMp3(samples) };
  } catch (error) {
    answer = { error: String(error) };
  }
  process.stdout.write(`${JSON.stringify(answer)}\n`);
}
