/** A notice passes by itself. */
const OPEN = "[role=dialog]:not(.notice), [role=alertdialog], [role=menu], [role=listbox], [data-page-comes]";

/** What the person is busy with: sheets, dialogs, lists, a page that is still coming, the field that has the focus. */
export function inTheWay(): readonly Element[] {
  // Stores ask too, and some of their tests run without a page.
  if (!("document" in globalThis)) return [];
  const open = [...document.querySelectorAll(OPEN)].filter((element) => element.checkVisibility());
  const { activeElement } = document;
  return activeElement?.matches(":read-write") ? [...open, activeElement] : open;
}
