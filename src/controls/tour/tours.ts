import { Requests } from "../overlays/requests.ts";

interface TourTarget {
  readonly element: Element;
  readonly title: string;
  readonly text: string;
  readonly radius: number;
  readonly padding: number;
}

export interface Tour {
  readonly targets: readonly TourTarget[];
  readonly ended: () => void;
}

export const tours = new Requests<Tour>();

/**
 * Explains the controls of a screen one after the other, in this order. Keys whose control isn't in view are left
 * out. Done when the person has seen or skipped it; false when there was nothing to show.
 */
export async function startGuidedTour(keys: readonly string[]): Promise<boolean> {
  const targets = tourTargets(keys);
  if (targets.length === 0) return false;
  await new Promise<void>((ended) => tours.add({ targets, ended }));
  return true;
}

/** False for what lies on a page or tab that is covered, and for what is gone. */
export const isInView = (element: Element) => element.getClientRects().length > 0;

/** The steps of these keys that are in view somewhere: a tab kept in the background has the same keys. */
export function tourTargets(keys: readonly string[]): TourTarget[] {
  return keys.flatMap((key) => {
    for (const step of document.querySelectorAll<HTMLElement>(`[data-tour="${CSS.escape(key)}"]`)) {
      const element = step.firstElementChild;
      if (element && isInView(element)) {
        const { tourTitle: title = "", tourText: text = "", tourRadius, tourPadding } = step.dataset;
        return [{ element, title, text, radius: Number(tourRadius), padding: Number(tourPadding) }];
      }
    }
    return [];
  });
}
