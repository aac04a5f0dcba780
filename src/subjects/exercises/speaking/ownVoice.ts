/** Records the learner beside the recogniser, so that they can hear themselves. */
interface OwnVoice {
  /** An address to play; undefined when nothing came. */
  stop(): Promise<string | undefined>;
}

/** Elsewhere the recogniser has the microphone for itself, and a recording beside it is silent or ends it. */
export const canRecordOwnVoice = () => {
  const { userAgentData } = navigator as { userAgentData?: { mobile: boolean } };
  return userAgentData?.mobile === false && "MediaRecorder" in globalThis;
};

export function recordOwnVoice(): OwnVoice {
  const opening = open().catch(() => undefined);
  return {
    async stop() {
      const recorder = await opening;
      if (!recorder) return undefined;
      const pieces: Blob[] = [];
      recorder.addEventListener("dataavailable", ({ data }) => pieces.push(data));
      const stopped = new Promise((resolve) => recorder.addEventListener("stop", resolve));
      recorder.stop();
      await stopped;
      for (const track of recorder.stream.getTracks()) track.stop();
      const voice = new Blob(pieces, { type: recorder.mimeType });
      return voice.size > 0 ? URL.createObjectURL(voice) : undefined;
    },
  };
}

async function open() {
  const recorder = new MediaRecorder(await navigator.mediaDevices.getUserMedia({ audio: true }));
  recorder.start();
  return recorder;
}
