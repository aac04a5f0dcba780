import { makeAutoObservable, observableRef } from "mobx";
import type { BackSteps } from "../../journeys/backStep.ts";
import type { EntranceName, PageName, Parameters, SectionName, Tab } from "../../journeys/pages.ts";
import { noticeLink } from "../../rules/people/campaigns.ts";
import { DAY, SECOND, within } from "../../rules/time.ts";
import {
  addressOf,
  teacherPageBelow,
  isRoute,
  isSectionOf,
  isOutside,
  isWayIn,
  routeAt,
  tabRoute,
  topPage,
  withoutTopPage,
  withPages,
  type Route,
} from "./routes.ts";

/** What the browser keeps with each step of its history: the whole route, so that "back" needs no rules. */
interface Step {
  readonly number: number;
  readonly route: Route;
  /** Sheets and dialogs that were open at this step. */
  readonly sheets: readonly string[];
  /** The page on top was opened by the step before: closing it goes back there. */
  readonly opensPage: boolean;
  /** The number of the step with which this person's session began. What lies before it is somebody else's. */
  readonly begins: number;
}

type Notes = Pick<Storage, "getItem" | "setItem" | "removeItem">;

/** The part of the browser that navigation needs; tests bring their own. */
export interface Browser {
  readonly location: { readonly href: string };
  readonly history: Pick<History, "state" | "pushState" | "replaceState" | "go">;
  readonly sessionStorage: Notes;
  readonly localStorage: Notes;
  addEventListener(type: "popstate", listener: () => void): void;
}

/**
 * Kept by the tab: signing in with another service leaves the app and comes back. Links also wait in the browser: a
 * sign-up may end in the tab that its mail opened.
 */
const ASKED_FOR = "vexilo.askedFor";
/** Whoever comes later didn't follow it. */
const WAITS_FOR = DAY;
/** A slow phone takes its time to go back. Afterwards another tap tries again. */
const LONGEST_WAY_BACK = 5 * SECOND;
/** Kept by the tab, see `#replacedPages`. */
const REPLACED = "vexilo.replaced";

/** Which section a tab shows when it is opened without naming one. */
export interface RememberedSections {
  get(tab: Tab): SectionName;
  set(tab: Tab, section: SectionName): void;
}

/** The router: which route is in view, and what "back" does there. */
export class Navigation implements BackSteps {
  /** After a reload everything lies where it was. */
  #reloaded: Route | undefined;
  /** Before that, and at the ways in, links wait. */
  #hasArrived = false;
  #step: Step;
  #leftAt = 0;
  readonly #browser: Browser;
  readonly #sections: RememberedSections;
  readonly #follow: (address: URL) => URL;
  readonly #now: () => number;
  readonly #openSheets = new Map<string, () => void>();
  /** Keys of pages that others took the place of. A page with sheets lies in several steps; "back" skips them all. */
  readonly #replacedPages: Set<number>;

  /** `follow` is told each link that leads somebody in, and answers with the page or section that it names. */
  constructor(
    browser: Browser,
    sections: RememberedSections,
    follow = (address: URL) => address,
    now: () => number = Date.now,
  ) {
    this.#now = now;
    this.#browser = browser;
    this.#sections = sections;
    this.#follow = follow;
    this.#replacedPages = new Set(browser.sessionStorage.getItem(REPLACED)?.match(/\S+/g)?.map(Number));
    const isReload = readStep(browser.history.state) !== undefined;
    this.#step = this.#firstStep();
    const { route } = this.#step;
    const isPage = !isOutside(route);
    if (isPage && isReload) this.#reloaded = route;
    else if (isPage && new URL(browser.location.href).pathname !== "/")
      this.#followLater(browser.location.href);
    // The private field is out of MobX' reach: `route` carries what screens observe.
    this.route = this.#step.route;
    makeAutoObservable(this, { route: observableRef, whenBack: false }, { autoBind: true });
    this.#browser.history.replaceState(this.#step, "", addressOf(this.route));
    this.#browser.addEventListener("popstate", this.followBrowser);
  }

  route: Route;
  /** Done when the browser has gone back. What opens before would be closed in place of the page. */
  whenBack: Promise<void> = Promise.resolve();
  #isBack: (() => void) | undefined;

  /** No page lies over the section. */
  get showsSection() {
    return !this.route.entrance && !topPage(this.route);
  }

  openPage(name: PageName, parameters: Parameters = {}) {
    if (this.#isBack) return this.#onceBack(() => this.openPage(name, parameters));
    const { entrance: _, parameters: __, ...tabs } = this.route;
    const page = { key: this.#step.number + 1, name, parameters };
    this.#goTo(withPages(tabs, [...tabs.pages[tabs.tab], page]), { opensPage: true });
  }

  replacePage(name: PageName, parameters: Parameters = {}) {
    const replaced = this.route.entrance ? undefined : topPage(this.route);
    // A key of its own, also where one page after the other takes this place.
    const key = Math.max(this.#step.number, replaced?.key ?? 0) + 0.001;
    const page = { key, name, parameters };
    if (replaced) this.#noteReplaced(replaced.key, true);
    const below = this.#withoutTopPage();
    this.#replace(withPages(below, [...below.pages[below.tab], page]));
  }

  /** Closes the page on top, or the page that stands alone. */
  goBack() {
    const { entrance, parameters = {} } = this.route;
    if (this.#step.opensPage) this.#leave(1);
    else if (isWayIn(entrance)) this.openEntrance("start");
    else if (Object.keys(parameters).length > 0)
      this.replaceEntrance(entrance!, teacherPageBelow(parameters));
    else if (entrance) this.arrive();
    else this.#closeHere();
  }

  /** Another tab was in view since the page was opened: its own step lies further back, and is skipped there. */
  #closeHere() {
    const page = topPage(this.route);
    if (!page) return;
    this.#replace(withoutTopPage(this.route));
    this.#noteReplaced(page.key, true);
  }

  /** The same, with so many steps of the browser that the page has made by itself. */
  goBackOver(inside: number) {
    if (this.#step.opensPage) this.#leave(1 + inside);
    else this.goBack();
  }

  /** The browser takes a moment, in which a second tap would close the page below as well. */
  #leave(steps: number) {
    const now = this.#now();
    if (this.#isBack && now - this.#leftAt < LONGEST_WAY_BACK) return;
    this.#leftAt = now;
    this.#goBackBy(steps);
  }

  #goBackBy(steps: number) {
    // Before the first step lies nothing of the app, so nobody would tell.
    if (this.#step.number === 0) this.#endWayBack();
    else if (!this.#isBack)
      this.whenBack = within(new Promise<void>((isBack) => (this.#isBack = isBack)), LONGEST_WAY_BACK);
    this.#browser.history.go(-steps);
  }

  #endWayBack() {
    this.#isBack?.();
    this.#isBack = undefined;
  }

  /**
   * What somebody opens right after "back", such as a notice, comes when the browser is there. Before, some browsers would
   * close it in place of the page, and others would forget the way back.
   */
  #onceBack(goOn: () => void) {
    void this.whenBack.then(() => {
      this.#endWayBack();
      goOn();
    });
  }

  /** A tap on the tab bar: the tab comes back as it was left. */
  showTab(tab: Tab) {
    if (this.#isBack) return this.#onceBack(() => this.showTab(tab));
    const { pages } = this.route;
    if (tab !== this.route.tab) this.#goTo({ tab, section: this.#sections.get(tab), pages });
  }

  /** Sections are no steps of their own: back leaves the tab. */
  showSection(section: SectionName) {
    this.#sections.set(this.route.tab, section);
    this.#replace({ ...this.route, section });
  }

  requestTab(tab: Tab, section?: SectionName) {
    if (this.#isBack) return this.#onceBack(() => this.requestTab(tab, section));
    const chosen = isSectionOf(tab, section) ? section : this.#sections.get(tab);
    this.#sections.set(tab, chosen);
    const closesPage = topPage(this.route) !== undefined;
    const { pages } = withoutTopPage(this.route);
    // The section must be seen, so pages that still lie on its tab are closed too.
    const route: Route = { tab, section: chosen, pages: { ...pages, [tab]: [] } };
    if (closesPage) this.#replace(route);
    else this.#goTo(route);
  }

  /**
   * Follows a link into the app: from a notice, a mail or another app. What the person was doing stays open below, such
   * as a training: "back" returns there.
   */
  openAddress(address: string) {
    if (this.#isBack) return this.#onceBack(() => this.openAddress(address));
    const link = new URL(address, this.#browser.location.href);
    if (!this.#hasArrived || isOutside(this.route)) return this.#followLater(link.href);
    const route = routeAt(this.#follow(link), this.#sections.get);
    if (!route || addressOf(route) === addressOf(this.route)) return;
    const page = topPage(route);
    // Below a text lies the list that it belongs to.
    if (!route.entrance && (!page || page.name === "text")) {
      const { tab, section } = route;
      this.#sections.set(tab, section);
      this.#goTo({ tab, section, pages: this.route.pages, coversPages: true });
    }
    if (page) this.openPage(page.name, page.parameters);
  }

  openEntrance(entrance: EntranceName, parameters: Parameters = {}) {
    // From one entrance to the next, "back" returns, and from the teachers' pages to the tabs. From the others
    // it must not lead into the app: newcomers and anyone who has just signed out leave everything behind.
    const begins = entrance === "start" || entrance === "aboutYou" || !this.route.entrance;
    const opensPage = entrance === "teacher" || !begins;
    if (opensPage && this.#isBack) return this.#onceBack(() => this.openEntrance(entrance, parameters));
    if (entrance === "aboutYou") this.comeBack();
    const route = { ...tabRoute("lessons", this.#sections.get("lessons")), entrance, parameters };
    if (opensPage) this.#goTo(route, { opensPage });
    else if (entrance === "start" && this.route.entrance) this.#replace(route);
    else this.#begin(route);
  }

  /** The page that stands alone shows something else; "back" skips what it showed before. */
  replaceEntrance(entrance: EntranceName, parameters: Parameters = {}) {
    this.#replace({ ...this.#withoutTopPage(), entrance, parameters });
  }

  /** The session of this person ended by itself: their next sign-in leads back here, as after a followed link. */
  interrupt(uid: string) {
    this.comeBack(uid);
    this.openEntrance("start");
    this.replaceEntrance("login");
  }

  /** The next arrival leads to what is in view now, unless a link still waits. `uid`: only if this person arrives. */
  comeBack(uid?: string) {
    const { location, sessionStorage } = this.#browser;
    const isFree = this.#hasArrived || this.#askedFor === undefined;
    if (isOutside(this.route) || !isFree) return;
    const forOne = uid && noticeLink({ address: addressOf(this.route), user_id: uid });
    sessionStorage.setItem(ASKED_FOR, new URL(forOne ?? location.href, location.href).href);
  }

  /** Somebody is in: shows what was asked for, otherwise the first tab. The ways in lie behind the person. */
  arrive() {
    const { sessionStorage, localStorage } = this.#browser;
    const isBack = this.route === this.#reloaded && sessionStorage.getItem(ASKED_FOR) === null;
    const askedFor = this.#askedFor;
    this.#reloaded = undefined;
    this.#hasArrived = true;
    if (isBack) return;
    sessionStorage.removeItem(ASKED_FOR);
    localStorage.removeItem(ASKED_FOR);
    const route = (askedFor && routeAt(this.#follow(new URL(askedFor)), this.#sections.get)) || this.#home();
    this.#sections.set(route.tab, route.section);
    this.#begin(route);
  }

  #followLater(link: string) {
    this.#browser.sessionStorage.setItem(ASKED_FOR, link);
    this.#browser.localStorage.setItem(ASKED_FOR, `${this.#now()} ${link}`);
  }

  get #askedFor(): string | undefined {
    const { sessionStorage, localStorage } = this.#browser;
    const [since, link] = localStorage.getItem(ASKED_FOR)?.split(" ") ?? [];
    const isFresh = Number(since) > this.#now() - WAITS_FOR;
    return sessionStorage.getItem(ASKED_FOR) ?? (isFresh ? link : undefined);
  }

  #noteReplaced(page: number, isReplaced: boolean) {
    if (isReplaced) this.#replacedPages.add(page);
    else if (!this.#replacedPages.delete(page)) return;
    this.#browser.sessionStorage.setItem(REPLACED, [...this.#replacedPages].join(" "));
  }

  /** What lies before this step is out of reach for "back". */
  #begin(route: Route) {
    this.#step = { ...this.#step, begins: this.#step.number };
    this.#replace(route);
  }

  add(id: string, close: () => void) {
    this.#openSheets.set(id, close);
    // It may close with the page.
    if (this.#isBack) return this.#onceBack(() => this.#openSheets.has(id) && this.add(id, close));
    if (this.#step.sheets.includes(id)) return;
    this.#goTo(this.route, { sheets: [...this.#livingSheets(), id], opensPage: this.#step.opensPage });
  }

  remove(id: string) {
    this.#openSheets.delete(id);
  }

  followBrowser() {
    const before = this.#step;
    const browserStep = readStep(this.#browser.history.state) ?? this.#firstStep();
    const step = this.#asItIsNow(browserStep, before);
    if (step !== browserStep) this.#browser.history.replaceState(step, "", addressOf(step.route));
    this.#step = step;
    const closing = [...this.#openSheets].filter(
      ([id]) => before.sheets.includes(id) && !step.sheets.includes(id),
    );
    for (const [id, close] of closing) {
      this.#openSheets.delete(id);
      close();
    }
    // A sheet that closed by itself leaves its step behind. Going back over it changes nothing, so go on.
    const nothingChanged = closing.length === 0 && isSameRoute(before.route, step.route);
    const isReplaced = !step.route.entrance && this.#replacedPages.has(topPage(step.route)?.key ?? -1);
    if ((nothingChanged || isReplaced) && step.number < before.number) return this.#goBackBy(1);
    this.#endWayBack();
    if (!isSameRoute(this.route, step.route)) this.route = step.route;
    this.#sections.set(step.route.tab, step.route.section);
  }

  /** What the browser kept may be out of date, or not for this person. */
  #asItIsNow(step: Step, before: Step): Step {
    const { route, opensPage, begins } = before;
    if (step.number < begins)
      return { ...step, route: route.entrance ? route : this.#home(), sheets: [], opensPage: false, begins };
    // A sheet lies over the place of the step below it. Since then another section or page may have taken that place.
    const wasBelowSheet = before.sheets.length > 0 && step.number === before.number - 1;
    return wasBelowSheet ? { ...step, route, opensPage } : step;
  }

  /** What lies below the page in view, or below the one that stands alone. */
  #withoutTopPage(): Route {
    const { entrance, parameters: _, ...tabs } = this.route;
    return entrance ? tabs : withoutTopPage(tabs);
  }

  #livingSheets() {
    return this.#step.sheets.filter((id) => this.#openSheets.has(id));
  }

  #goTo(route: Route, { sheets = [], opensPage = false }: Partial<Pick<Step, "sheets" | "opensPage">> = {}) {
    const { number, begins } = this.#step;
    this.#step = { number: number + 1, route, sheets, opensPage, begins };
    this.#browser.history.pushState(this.#step, "", addressOf(route));
    this.#show(route);
  }

  #replace(route: Route) {
    const isPage = topPage(route) !== undefined || route.entrance === "teacher";
    this.#step = { ...this.#step, route, opensPage: this.#step.opensPage && isPage };
    this.#browser.history.replaceState(this.#step, "", addressOf(route));
    this.#show(route);
  }

  #show(route: Route) {
    const page = topPage(route);
    // Pages of links share a key, and one of them may have been replaced.
    if (page) this.#noteReplaced(page.key, false);
    this.route = route;
  }

  #firstStep(): Step {
    const storedStep = readStep(this.#browser.history.state);
    if (storedStep) return storedStep;
    const route = routeAt(new URL(this.#browser.location.href), this.#sections.get) ?? this.#home();
    return { number: 0, route, sheets: [], opensPage: false, begins: 0 };
  }

  #home() {
    return tabRoute("lessons", this.#sections.get("lessons"));
  }
}

/** Steps of an older build may look different; the address then says where to go. */
function readStep(state: unknown): Step | undefined {
  const step = state as Partial<Step> | null;
  const isOurs =
    typeof step?.number === "number" &&
    typeof step.begins === "number" &&
    Array.isArray(step.sheets) &&
    isRoute(step.route);
  return isOurs ? (step as Step) : undefined;
}

const isSameRoute = (one: Route, other: Route) =>
  addressOf(one) === addressOf(other) &&
  one.tab === other.tab &&
  one.pages[one.tab].length === other.pages[other.tab].length;
