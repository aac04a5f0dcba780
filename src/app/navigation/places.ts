import {
  ENTRANCES,
  PAGES,
  TABS,
  type EntranceCode,
  type PageCode,
  type SectionCode,
  type Tab,
} from "../../journeys/pages.ts";
import type { Parameters } from "../../journeys/journeys.ts";

export interface OpenPage {
  /** Tells two pages of the same kind apart. */
  readonly key: number;
  readonly code: PageCode;
  readonly parameters: Parameters;
}

/** Where the person is: the tab in view, its section, and the pages that lie open on every tab. */
export interface Place {
  readonly tab: Tab;
  readonly section: SectionCode;
  readonly pages: Readonly<Record<Tab, readonly OpenPage[]>>;
  /** A page that stands alone covers the tabs. */
  readonly entrance?: EntranceCode;
}

export const ALL_TABS = Object.keys(TABS) as Tab[];

/** The sections that a fresh account sees first. */
export const FIRST_SECTIONS: Readonly<Record<Tab, SectionCode>> = {
  lessons: "g764",
  dictionary: "byc3",
  articles: "b92x",
  practice: "ljo8",
  user: "pj31",
};

const NO_PAGES: Place["pages"] = { lessons: [], dictionary: [], articles: [], practice: [], user: [] };

/** The tab on which a page opens when its address is followed from outside. */
const HOME_TABS: Partial<Record<PageCode, Tab>> = {
  vnxd: "dictionary",
  b92s: "dictionary",
  bc2d: "articles",
  vh3d: "articles",
  b88d: "articles",
  v8h4: "articles",
  vu3c: "practice",
  jb72: "practice",
  vbd2: "user",
  "6v4f": "user",
  vj73: "user",
  gd37: "user",
  "0s8r": "user",
  n874: "user",
};

export const sectionsOf = (tab: Tab) => Object.keys(TABS[tab].sections) as SectionCode[];

export const isSectionOf = (tab: Tab, section: string | undefined): section is SectionCode =>
  section !== undefined && Object.hasOwn(TABS[tab].sections, section);

export const topPage = (place: Place): OpenPage | undefined => place.pages[place.tab].at(-1);

export const tabPlace = (tab: Tab, section: SectionCode): Place => ({ tab, section, pages: NO_PAGES });

export const withPages = (place: Place, pages: readonly OpenPage[]): Place => ({
  ...place,
  pages: { ...place.pages, [place.tab]: pages },
});

export const withoutTopPage = (place: Place): Place => withPages(place, place.pages[place.tab].slice(0, -1));

export function addressOf(place: Place): string {
  if (place.entrance) return `/${ENTRANCES[place.entrance]}`;
  const page = topPage(place);
  if (page) return pageAddress(page.code, page.parameters);
  const sections: Readonly<Record<string, string>> = TABS[place.tab].sections;
  return `/${place.tab}/${sections[place.section]}`;
}

export function pageAddress(code: PageCode, parameters: Parameters): string {
  const rest = new URLSearchParams(parameters);
  const path = PAGES[code].replace(/:(\w+)/g, (_, name: string) => {
    rest.delete(name);
    return encodeURIComponent(parameters[name] ?? "");
  });
  return rest.size > 0 ? `/${path}?${rest}` : `/${path}`;
}

/** The address of a text in links that people send each other. */
const SENT_TEXT = ["share", "article", ":text"];

/** What an address names, or undefined when the app has no such place. */
export function placeAt(address: URL, sectionOf: (tab: Tab) => SectionCode): Place | undefined {
  const path = address.pathname.split("/").filter(Boolean).map(decoded);
  const tab = ALL_TABS.find((name) => name === path[0]);
  if (tab && path.length <= 2) {
    const named = Object.entries(TABS[tab].sections).find(([, name]) => name === path[1]);
    return tabPlace(tab, (named?.[0] as SectionCode | undefined) ?? sectionOf(tab));
  }
  for (const [code, entrance] of Object.entries(ENTRANCES)) {
    if (path.join("/") === entrance) {
      return { ...tabPlace("lessons", sectionOf("lessons")), entrance: code as EntranceCode };
    }
  }
  const sent = matched(SENT_TEXT, path);
  if (sent) {
    const page = { key: 0, code: "v028x", parameters: { ...sent, from: "link" } } as const;
    return withPages(tabPlace("articles", "v74q"), [page]);
  }
  for (const code of Object.keys(PAGES) as PageCode[]) {
    const found = matched(PAGES[code].split("/"), path);
    if (!found) continue;
    const home = HOME_TABS[code] ?? "lessons";
    const parameters = { ...Object.fromEntries(address.searchParams), ...found };
    return withPages(tabPlace(home, sectionOf(home)), [{ key: 0, code, parameters }]);
  }
  return undefined;
}

function matched(pattern: readonly string[], path: readonly string[]): Parameters | undefined {
  if (pattern.length !== path.length) return undefined;
  const found: Record<string, string> = {};
  for (const [index, part] of pattern.entries()) {
    const given = path[index]!;
    if (part.startsWith(":")) found[part.slice(1)] = given;
    else if (part !== given) return undefined;
  }
  return found;
}

function decoded(part: string): string {
  try {
    return decodeURIComponent(part);
  } catch {
    return part; // a lone % in a shared address
  }
}
