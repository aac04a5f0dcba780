/** Where style sheets can't let a field grow with its text, as in Safari before 26.2. */
export function growWithText(field: HTMLElement | null) {
  if (field?.localName !== "textarea" || CSS.supports("field-sizing", "content")) return;
  // Were the page shorter while the text is measured, its end would jump away from whoever writes there.
  const frame = field.parentElement!;
  frame.style.minHeight = `${frame.offsetHeight}px`;
  field.style.height = "0";
  field.style.height = `${field.scrollHeight}px`;
  frame.style.minHeight = "";
}
