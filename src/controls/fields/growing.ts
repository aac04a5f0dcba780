/** Where style sheets can't let a field grow with its text, as in Safari before 26.2. */
export function growWithText(field: HTMLElement | null) {
  if (field?.localName !== "textarea" || CSS.supports("field-sizing", "content")) return;
  field.style.height = "0";
  field.style.height = `${field.scrollHeight}px`;
}
