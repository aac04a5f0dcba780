import { reaction } from "mobx";
import type { Navigation } from "../navigation/navigation.ts";
import { screenCode, topPage } from "../navigation/routes.ts";
import type { EventLog } from "./events.ts";

/**
 * Names the browser's page and counts a view whenever another screen comes to the front: opened, uncovered, or
 * by a change of tab.
 */
export function trackScreens(navigation: Navigation, events: EventLog, nameOf: (code: string) => string) {
  return reaction(
    () => {
      const { route } = navigation;
      return { code: screenCode(route), tab: route.tab, page: topPage(route)?.key };
    },
    ({ code }) => {
      const name = nameOf(code);
      document.title = `${name} · Vexilo`;
      events.log("screen_view", { screen_name: name });
    },
    {
      fireImmediately: true,
      equals: (one, other) => one.code === other.code && one.tab === other.tab && one.page === other.page,
    },
  );
}
