/** What another server answers. It may go on for ever: beyond so many characters nobody reads it. */
export async function readJson({ body }: Response, longest: number): Promise<unknown> {
  const decoder = new TextDecoder();
  let text = "";
  for await (const part of body ?? []) {
    text += decoder.decode(part, { stream: true });
    if (text.length > longest) throw new Error("An answer without end");
  }
  return JSON.parse(text);
}
