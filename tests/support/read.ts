/** In the page: reads a lesson on and on, answers what is asked and closes what is shown. Returns how to end it. */
export function readByItself() {
  const buttons = (of: string) => [...document.querySelectorAll<HTMLElement>(of)];
  const tap = () => {
    const [inSheet] = buttons(".sheet .btn");
    const words = buttons("[aria-label='Words'] button");
    const main = buttons(".dock .btn:not([aria-disabled], .busy)").find(
      ({ textContent }) => textContent !== "Practice words",
    );
    const [answer] = buttons("fieldset:enabled button");
    if (inSheet) inSheet.click();
    else if (words.length > 0) for (const word of words) word.click();
    else (main ?? answer)?.click();
  };
  return window.setInterval(tap, 50);
}
