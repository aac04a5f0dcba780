import { Screen } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import type { OpenPage } from "../navigation/routes.ts";
import { pages } from "../pages.ts";
import { Loaded } from "./Loaded.tsx";

export const PageView = ({ page: { name, parameters } }: { page: OpenPage }) => (
  <Screen opens>
    <Loaded load={pages[name].load} part="Page" props={{ parameters }} onClose={journeys().goBack} />
  </Screen>
);

/** The page's own action beside the tab bar. */
export const PageAction = ({ page: { name, parameters } }: { page: OpenPage }) => (
  <Loaded load={pages[name].load} part="Action" props={{ parameters }} quiet />
);
