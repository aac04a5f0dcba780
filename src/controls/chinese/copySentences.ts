/**
 * Copied sentences are lines of text. On the screen each character is a box of its own below its syllable, and browsers copy
 * each box as a line.
 */
export function copySentencesAsText(page: Document) {
  page.addEventListener("copy", (event) => {
    const selection = page.getSelection()!;
    const sentences = [...page.querySelectorAll(".sentence")];
    if (!sentences.some((sentence) => selection.containsNode(sentence, true))) return;
    const { classList } = page.documentElement;
    // Nothing is drawn meanwhile.
    classList.add("copying");
    event.clipboardData!.setData("text/plain", selection.toString());
    classList.remove("copying");
    event.preventDefault();
  });
}
