/** The phone's own bars go on where the page ends, also when the phone turns dark in the evening. */
export function colourSystemBars() {
  const colour = () => {
    const { backgroundColor } = getComputedStyle(document.documentElement);
    for (const bar of document.querySelectorAll<HTMLMetaElement>('meta[name="theme-color"]')) {
      bar.content = backgroundColor;
    }
  };
  colour();
  const phone = matchMedia("(prefers-color-scheme: dark)");
  phone.addEventListener("change", colour);
  return () => phone.removeEventListener("change", colour);
}
