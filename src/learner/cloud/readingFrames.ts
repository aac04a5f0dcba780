import { pause } from "../../rules/time.ts";

/** Reads what comes on one socket, in the order in which it came: short frames as they are, long ones packed in parts. */
export function readingFrames(read: (text: string) => void): (message: string | ArrayBuffer) => void {
  const frames: (string | Promise<string>)[] = [];
  let parts: ArrayBuffer[] = [];
  let isReading = false;

  async function readAll() {
    if (isReading) return;
    isReading = true;
    try {
      // A short frame is read at once, unless one before it is still being unpacked.
      for (let frame; (frame = frames.shift()) !== undefined;) {
        read(typeof frame === "string" ? frame : await frame);
        // Who waited for this one goes on before the next one is read, as between two messages.
        if (frames.length > 0) await pause();
      }
    } finally {
      isReading = false;
    }
  }

  return (message) => {
    if (typeof message === "string") frames.push(message);
    else if (message.byteLength > 0) return void parts.push(message);
    else {
      frames.push(unpack(parts));
      parts = [];
    }
    void readAll();
  };
}

const unpack = (parts: ArrayBuffer[]) =>
  new Response(new Blob(parts).stream().pipeThrough(new DecompressionStream("deflate-raw"))).text();
