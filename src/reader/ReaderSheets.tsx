import type { Reader } from "./reader.ts";

export function ReaderSheets({ reader }: { reader: Reader }) {
  return reader.tapped ? null : null;
}
