export interface TourTarget {
  readonly element: Element;
  readonly title: string;
  readonly text: string;
  readonly radius: number;
  readonly padding: number;
}

/** The steps of these keys that are in view somewhere: a tab kept in the background has the same keys. */
export function tourTargets(keys: readonly string[]): TourTarget[] {
  return keys.flatMap((key) => {
    for (const step of document.querySelectorAll<HTMLElement>(`[data-tour="${CSS.escape(key)}"]`)) {
      const element = step.firstElementChild;
      if (element && element.getClientRects().length > 0) {
        const { tourTitle: title = "", tourText: text = "", tourRadius, tourPadding } = step.dataset;
        return [{ element, title, text, radius: Number(tourRadius), padding: Number(tourPadding) }];
      }
    }
    return [];
  });
}
