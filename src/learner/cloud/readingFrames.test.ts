import { expect, test } from "vitest";
import { readingFrames } from "./readingFrames.ts";

test("frames are read in order, and who waited for a packed one goes on before the next", async () => {
  const happened: string[] = [];
  let answer = () => {};
  const answered = new Promise<void>((resolve) => (answer = resolve));
  const read = readingFrames((text) => {
    happened.push(text);
    if (text === "long answer") answer();
  });
  const next = answered.then(async () => void happened.push("its question goes on"));
  const packing = new Blob(["long answer"]).stream().pipeThrough(new CompressionStream("deflate-raw"));
  read(await new Response(packing).arrayBuffer());
  read(new ArrayBuffer(0));
  read("ack");
  await next;
  await expect.poll(() => happened).toEqual(["long answer", "its question goes on", "ack"]);
});
