import {
  ENTRANCES,
  PAGES,
  TABS,
  type EntranceName,
  type PageName,
  type Parameters,
  type SectionName,
  type Tab,
} from "../../journeys/pages.ts";
import { INTERFACE_TEXTS } from "../../rules/interfaceTexts.ts";
import { isData } from "../../rules/records/kinds.ts";
import { typeOfTextId } from "../../rules/texts/textProgress.ts";

export interface OpenPage {
  /** Tells two pages of the same kind apart. */
  readonly key: number;
  readonly name: PageName;
  readonly parameters: Parameters;
}

/** Where the person is: the tab in view, its section, and the pages that lie open on every tab. */
export interface Route {
  readonly tab: Tab;
  readonly section: SectionName;
  readonly pages: Readonly<Record<Tab, readonly OpenPage[]>>;
  /** The section lies over the pages of its tab, which stay open below: a notice interrupted them. */
  readonly coversPages?: true;
  /** A page that stands alone covers the tabs. */
  readonly entrance?: EntranceName;
  /** What it shows, such as a class. */
  readonly parameters?: Parameters;
}

/** The pages for people who are not signed in. */
const WAYS_IN: readonly (EntranceName | undefined)[] = ["start", "login", "signUp"];
export const isWayIn = (name: EntranceName | undefined): name is EntranceName => WAYS_IN.includes(name);

/** At the door, or with the first questions: the teachers' pages are a place in the app like any other. */
export const isOutside = ({ entrance }: Route) => entrance !== undefined && entrance !== "teacher";

/** Below a student or a lesson of a class lies the list that it stands in, and below that all classes. */
export const teacherPageBelow = ({ student, lesson, ...list }: Parameters): Parameters =>
  (student ?? lesson) === undefined ? {} : list;

export const ALL_TABS = Object.keys(TABS) as Tab[];
const ALL_PAGES = Object.keys(PAGES) as PageName[];
const ALL_ENTRANCES = Object.keys(ENTRANCES) as EntranceName[];

/** The sections that a fresh account sees first. */
export const FIRST_SECTIONS: Readonly<Record<Tab, SectionName>> = {
  lessons: "path",
  dictionary: "search",
  articles: "own",
  practice: "words",
  user: "statistics",
};

const NO_PAGES: Route["pages"] = { lessons: [], dictionary: [], articles: [], practice: [], user: [] };

/** What addresses of texts by other people say: somebody sent the link, or chose this person as a reader. */
const SHARED_BY: readonly (string | undefined)[] = ["link", "friend"];

export const sectionsOf = (tab: Tab) => Object.keys(TABS[tab].sections) as SectionName[];

/** As preferences and the texts of the interface know the section. */
export const sectionCode = (tab: Tab, section: SectionName) =>
  (TABS[tab].sections as Readonly<Record<string, string>>)[section]!;

/**
 * The stored code of what is in front: a page that stands alone, a page on a tab, or the tab's section. A list of words
 * has one of its own.
 */
export function screenCode(route: Route): string {
  if (route.entrance) return ENTRANCES[route.entrance].code;
  const page = topPage(route);
  if (!page) return sectionCode(route.tab, route.section);
  const { title = "" } = page.parameters;
  return Object.hasOwn(INTERFACE_TEXTS, title) ? title : PAGES[page.name].code;
}

export const isSectionOf = (tab: Tab, section: string | undefined): section is SectionName =>
  section !== undefined && Object.hasOwn(TABS[tab].sections, section);

const isNameIn = (table: object, name: unknown) => typeof name === "string" && Object.hasOwn(table, name);

/** Whether this build knows all that is named there: the browser keeps routes of earlier builds, too. */
export function isRoute(stored: unknown): stored is Route {
  if (!isData(stored) || !isData(stored.pages)) return false;
  const { tab, section, pages, entrance } = stored;
  const isPage = (page: unknown) => isData(page) && isNameIn(PAGES, page.name) && isData(page.parameters);
  return (
    ALL_TABS.some((one) => one === tab && isNameIn(TABS[one].sections, section)) &&
    ALL_TABS.map((one) => pages[one]).every((open) => Array.isArray(open) && open.every(isPage)) &&
    (entrance === undefined || isNameIn(ENTRANCES, entrance))
  );
}

export const topPage = (route: Route): OpenPage | undefined =>
  route.coversPages ? undefined : route.pages[route.tab].at(-1);

export const tabRoute = (tab: Tab, section: SectionName): Route => ({ tab, section, pages: NO_PAGES });

export const withPages = ({ tab, section, pages: all }: Route, pages: readonly OpenPage[]): Route => ({
  tab,
  section,
  pages: { ...all, [tab]: pages },
});

export const withoutTopPage = (route: Route): Route =>
  topPage(route) ? withPages(route, route.pages[route.tab].slice(0, -1)) : route;

export function addressOf(route: Route): string {
  if (route.entrance) return withQuery(ENTRANCES[route.entrance].address, route.parameters);
  const page = topPage(route);
  if (page) return pageAddress(page.name, page.parameters);
  return `/${route.tab}/${route.section}`;
}

export function pageAddress(page: PageName, parameters: Parameters): string {
  const rest = { ...parameters };
  const path = PAGES[page].address.replace(/:(\w+)/g, (_, name: string) => {
    delete rest[name];
    return encodeURIComponent(parameters[name] ?? "");
  });
  return withQuery(path, rest);
}

function withQuery(path: string, parameters: Parameters = {}) {
  const query = new URLSearchParams(parameters);
  return query.size > 0 ? `/${path}?${query}` : `/${path}`;
}

/** What an address names, or undefined when the app has no such route. */
export function routeAt(address: URL, sectionOf: (tab: Tab) => SectionName): Route | undefined {
  const path = address.pathname.split("/").filter(Boolean);
  const tab = ALL_TABS.find((name) => name === path[0]);
  if (tab && path.length <= 2) {
    return tabRoute(tab, isSectionOf(tab, path[1]) ? path[1] : sectionOf(tab));
  }
  const entrance = ALL_ENTRANCES.find((name) => ENTRANCES[name].address === path.join("/"));
  if (entrance) {
    const parameters = Object.fromEntries(address.searchParams);
    return { ...tabRoute("lessons", sectionOf("lessons")), entrance, parameters };
  }
  for (const name of ALL_PAGES) {
    const inPath = matched(PAGES[name].address.split("/"), path);
    if (!inPath) continue;
    const parameters = { ...Object.fromEntries(address.searchParams), ...inPath };
    const isLesson = name === "text" && typeOfTextId(inPath.text ?? "") === "lesson";
    const home = isLesson ? "lessons" : PAGES[name].tab;
    // Below a text lies the list that it belongs to.
    const isShared = name === "text" && SHARED_BY.includes(parameters.from);
    const section = isLesson ? "path" : isShared ? "shared" : sectionOf(home);
    return withPages(tabRoute(home, section), [{ key: 0, name, parameters }]);
  }
  return undefined;
}

/** What stands in a path at the places of a pattern like "read/:text"; undefined when it has another form. */
export function matched(pattern: readonly string[], path: readonly string[]): Parameters | undefined {
  if (pattern.length !== path.length) return undefined;
  const parameters: Record<string, string> = {};
  for (const [index, part] of pattern.entries()) {
    const segment = decoded(path[index]!);
    if (part.startsWith(":")) parameters[part.slice(1)] = segment;
    else if (part !== segment) return undefined;
  }
  return parameters;
}

function decoded(part: string): string {
  try {
    // Who copies an address may copy a blank with it.
    return decodeURIComponent(part).trim();
  } catch {
    return part; // a lone % in a shared address
  }
}
