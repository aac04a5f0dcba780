import { describe, expect, test, vi } from "vitest";
import type { SectionName, Tab } from "../../journeys/pages.ts";
import { WORD_LISTS } from "../../journeys/wordLists.ts";
import { aLearner } from "../../learner/testing/index.ts";
import { INTERFACE_TEXTS, lookUpText } from "../../rules/interfaceTexts.ts";
import { seededChance, wander } from "../../rules/testing/index.ts";
import { linksFor } from "./links.ts";
import { Navigation, type Browser } from "./navigation.ts";
import {
  addressOf,
  FIRST_SECTIONS,
  pageAddress,
  type Route,
  routeAt,
  screenCode,
  topPage,
} from "./routes.ts";

/** A browser with a history that works at once. */
function aBrowser(address = "/") {
  const steps: { state: unknown; href: string }[] = [{ state: null, href: `https://vexilo.test${address}` }];
  let at = 0;
  let listener = () => {};
  const notes = () => {
    const kept = new Map<string, string>();
    return {
      getItem: (key: string) => kept.get(key) ?? null,
      setItem: (key: string, value: string) => void kept.set(key, value),
      removeItem: (key: string) => void kept.delete(key),
    };
  };
  const entry = (state: unknown, path: string) => ({
    state: structuredClone(state),
    href: `https://vexilo.test${path}`,
  });
  const browser = {
    left: false,
    location: {
      get href() {
        return steps[at]!.href;
      },
    },
    history: {
      get state() {
        return steps[at]!.state;
      },
      pushState: (state: unknown, _: string, path: string) =>
        void steps.splice(++at, Infinity, entry(state, path)),
      replaceState: (state: unknown, _: string, path: string) => void (steps[at] = entry(state, path)),
      back: () => browser.history.go(-1),
      go(by: number) {
        if (at + by < 0) browser.left = true;
        else {
          at += by;
          listener();
        }
      },
    },
    sessionStorage: notes(),
    localStorage: notes(),
    addEventListener: (_: string, added: () => void) => void (listener = added),
  };
  return browser satisfies Browser;
}

function aNavigation(browser = aBrowser(), uid?: string, now?: () => number) {
  const sections = new Map<Tab, SectionName>();
  return new Navigation(
    browser,
    {
      get: (tab) => sections.get(tab) ?? FIRST_SECTIONS[tab],
      set: (tab, section) => void sections.set(tab, section),
    },
    linksFor(() => (uid === undefined ? undefined : aLearner({ uid }).learner)),
    now,
  );
}

describe("addresses", () => {
  test.each([
    ["/lessons/list", "/lessons/list"],
    ["/", "/lessons/path"],
    ["/nowhere/at/all", "/lessons/path"],
    ["/dictionary", "/dictionary/search"],
    ["/word/%E5%A5%BD", "/word/%E5%A5%BD"],
    ["/word/100%", "/word/100%25"],
    ["/read/8031%20", "/read/8031"],
    ["/training?text=a%2Fb&skills=1", "/training?text=a%2Fb&skills=1"],
    ["/login", "/login"],
  ])("%s opens %s", (asked, shown) => {
    expect(addressOf(aNavigation(aBrowser(asked)).route)).toBe(shown);
  });

  test("carry any parameter there and back", () => {
    const parameters = { text: "a/b?c", from: "你 好&=" };
    const route = routeAt(new URL(pageAddress("text", parameters), "https://vexilo.test"), () => "path");
    expect(topPage(route!)?.parameters).toEqual(parameters);
  });
});

describe("back", () => {
  test("goes through pages and tabs as they were seen", () => {
    const browser = aBrowser();
    const navigation = aNavigation(browser);
    navigation.openPage("text", { text: "t1" });
    navigation.showTab("dictionary");
    navigation.openPage("word", { word: "好" });
    const seen = [];
    while (!browser.left) {
      seen.push(addressOf(navigation.route));
      browser.history.back();
    }
    expect(seen).toEqual(["/word/%E5%A5%BD", "/dictionary/search", "/read/t1", "/lessons/path"]);
  });

  test("closes an open sheet first, and passes over one that closed by itself", () => {
    const browser = aBrowser();
    const navigation = aNavigation(browser);
    navigation.openPage("text", { text: "t1" });
    const closed: string[] = [];
    navigation.add("words", () => closed.push("words"));
    browser.history.back();
    expect([closed, addressOf(navigation.route)]).toEqual([["words"], "/read/t1"]);

    navigation.add("settings", () => closed.push("settings"));
    navigation.remove("settings");
    browser.history.back();
    expect([closed, addressOf(navigation.route)]).toEqual([["words"], "/lessons/path"]);
  });

  test("shows no place again that was left after a dialog had closed", () => {
    const browser = aBrowser("/user/statistics");
    const navigation = aNavigation(browser);
    navigation.arrive();
    const openAndClose = (dialog: string) => {
      navigation.add(dialog, () => {});
      navigation.remove(dialog);
    };
    navigation.openEntrance("teacher");
    navigation.openEntrance("teacher", { class: "c1", page: "students" });
    openAndClose("add student");
    openAndClose("invite");
    navigation.replaceEntrance("teacher", { class: "c1", page: "lessons" });
    browser.history.back();
    expect(addressOf(navigation.route)).toBe("/teacher");
    browser.history.back();

    navigation.showTab("lessons");
    openAndClose("level");
    navigation.showSection("list");
    let isOpen = true;
    navigation.add("filter", () => (isOpen = false));
    navigation.showSection("path");
    browser.history.back();
    expect([isOpen, addressOf(navigation.route)]).toEqual([false, "/lessons/path"]);
    browser.history.back();
    expect(addressOf(navigation.route)).toBe("/user/statistics");
  });

  test("leads back to a sheet that lay below a page", () => {
    const browser = aBrowser();
    const navigation = aNavigation(browser);
    let closed = 0;
    navigation.add("word sheet", () => closed++);
    navigation.openPage("word", { word: "好" });
    navigation.remove("word sheet"); // hidden pages let go of their sheets …
    browser.history.back();
    navigation.add("word sheet", () => closed++); // … and take them up again
    expect(closed).toBe(0);
    browser.history.back();
    expect([closed, browser.left]).toEqual([1, false]);
  });
});

describe("closing a page", () => {
  test("shows what lies below it, also after a way over another tab or from a shared address", () => {
    const shared = aNavigation(aBrowser("/word/好"));
    shared.goBack();
    expect(addressOf(shared.route)).toBe("/dictionary/search");

    const navigation = aNavigation();
    navigation.openPage("text", { text: "t1" });
    navigation.showTab("dictionary");
    navigation.showTab("lessons");
    expect(addressOf(navigation.route)).toBe("/read/t1");
    navigation.goBack();
    expect(addressOf(navigation.route)).toBe("/lessons/path");
  });

  test("takes one tap: others before the browser has answered close nothing more", async () => {
    const browser = aBrowser("/practice/words");
    const navigation = aNavigation(browser);
    navigation.openPage("words");
    navigation.openPage("word", { word: "茶" });
    // A sheet that was closed leaves a step of its own to go back over.
    navigation.add("sheet", () => {});
    navigation.remove("sheet");
    const answers: (() => void)[] = [];
    const { go } = browser.history;
    browser.history.go = (by) => void answers.push(() => go(by));
    navigation.goBack();
    const isBack = vi.fn<() => void>();
    void navigation.whenBack.then(isBack);
    for (const answer of answers) {
      navigation.goBack();
      await Promise.resolve();
      expect(isBack).not.toHaveBeenCalled();
      answer();
    }
    await navigation.whenBack;
    expect(topPage(navigation.route)?.name).toBe("words");
  });

  test("closes it and nothing else, however soon something else is opened", async () => {
    const ways: readonly [string, (navigation: Navigation) => void][] = [
      ["/articles/own", (navigation) => navigation.openAddress("/articles/own")],
      ["/person/ada", (navigation) => navigation.openAddress("/person/ada")],
      ["/word/a", (navigation) => navigation.openPage("word", { word: "a" })],
      ["/lessons/path", (navigation) => navigation.showTab("lessons")],
      ["/user/settings", (navigation) => navigation.requestTab("user", "settings")],
      ["/practice/words", (navigation) => navigation.add("sheet", () => {})],
    ];
    for (const [shown, open] of ways) {
      const browser = aBrowser("/practice/words");
      const navigation = aNavigation(browser);
      navigation.arrive();
      navigation.openPage("training");
      let answer = () => {};
      const { go } = browser.history;
      browser.history.go = (by) => void (answer = () => go(by));
      navigation.goBack();
      open(navigation);
      answer();
      await navigation.whenBack;
      expect(addressOf(navigation.route)).toBe(shown);
      browser.history.back();
      answer();
      expect([addressOf(navigation.route), browser.left]).toEqual(["/practice/words", false]);
    }
  });

  test("shows the one below, also where one after the other had taken its place", () => {
    const navigation = aNavigation(aBrowser("/practice/review"));
    navigation.openPage("training");
    navigation.replacePage("trainingDone");
    navigation.replacePage("training", { words: "茶" });
    navigation.openPage("word", { word: "茶" });
    navigation.goBack();
    expect(navigation.route.pages.practice.map(({ name }) => name)).toEqual(["training"]);
  });

  test("from a page that was left for another tab closes it for good", () => {
    const browser = aBrowser("/dictionary/search");
    const navigation = aNavigation(browser);
    navigation.openPage("word", { word: "茶" });
    navigation.showTab("lessons");
    navigation.showTab("dictionary");
    navigation.goBack();
    const seen = [addressOf(navigation.route)];
    for (let times = 0; times < 2; times++) {
      browser.history.back();
      seen.push(addressOf(navigation.route));
    }
    expect(seen).toEqual(["/dictionary/search", "/lessons/path", "/dictionary/search"]);
  });

  test("for a tab that was asked for leaves no way back into it", () => {
    const browser = aBrowser("/practice/review");
    const navigation = aNavigation(browser);
    navigation.openPage("training");
    navigation.replacePage("trainingDone");
    navigation.requestTab("lessons", "list");
    expect(addressOf(navigation.route)).toBe("/lessons/list");
    browser.history.back();
    expect(addressOf(navigation.route)).toBe("/practice/review");
  });
});

test.each([
  ["/lessons/path", "/lessons/path", "/lessons/path"],
  ["/person/ada", "/person/ada", "/practice/review"],
  ["/share/article/k7", "/read/k7?from=link", "/articles/shared"],
  ["/share/article/k7/?utm_source=mail", "/read/k7?from=link", "/articles/shared"],
  ["/read/k7?from=friend", "/read/k7?from=friend", "/articles/shared"],
  ["/read/8031", "/read/8031", "/lessons/path"],
])("a notice leads to %s, whether the app was open or not", (address, shown, below) => {
  const open = aNavigation(aBrowser("/practice/review"));
  open.arrive();
  open.openAddress(address);
  const started = aNavigation(aBrowser(address));
  started.arrive();
  expect([open, started].map(({ route }) => addressOf(route))).toEqual([shown, shown]);
  open.goBack();
  expect(addressOf(open.route)).toBe(below);
});

test("after a reload back still leads to the page from which others were opened", () => {
  const browser = aBrowser("/read/t1");
  const before = aNavigation(browser);
  before.arrive();
  before.openPage("word", { word: "茶" });
  before.replacePage("word", { word: "水" });
  browser.history.back();
  before.openPage("word", { word: "好" });
  browser.history.back();
  const after = aNavigation(browser);
  after.arrive();
  after.openPage("word", { word: "茶" });
  browser.history.back();
  expect([addressOf(after.route), browser.left]).toEqual(["/read/t1", false]);
});

test("a reload brings back every tab with its pages", () => {
  const browser = aBrowser();
  const before = aNavigation(browser);
  before.openPage("text", { text: "t1" });
  before.showTab("dictionary");
  const after = aNavigation(browser);
  after.showTab("lessons");
  expect(addressOf(after.route)).toBe("/read/t1");
});

test("the app starts where its address says when an earlier build has left another kind of step", () => {
  const browser = aBrowser();
  aNavigation(browser).openPage("word", { word: "茶" });
  const step = browser.history.state as { readonly route: Route };
  const { route } = step;
  const renamed = { ...route.pages, lessons: [{ key: 1, name: "character", parameters: {} }] };
  for (const other of [
    undefined,
    null,
    "/word/茶",
    { ...route, tab: "courses" },
    { ...route, section: "all" },
    { ...route, pages: undefined },
    { ...route, pages: { lessons: [] } },
    { ...route, pages: renamed },
    { ...route, entrance: "house" },
  ]) {
    browser.history.replaceState({ ...step, route: other }, "", "/word/茶");
    const { route: opened } = aNavigation(browser);
    expect([opened.tab, topPage(opened)?.parameters]).toEqual(["dictionary", { word: "茶" }]);
  }
});

test("back leads nobody to the pages of the person before", () => {
  const browser = aBrowser();
  const navigation = aNavigation(browser);
  navigation.openPage("text", { text: "a secret diary" });
  navigation.openEntrance("start");
  navigation.openEntrance("login");
  navigation.arrive();
  while (!browser.left) {
    expect(addressOf(navigation.route)).toBe("/lessons/path");
    browser.history.back();
  }
});

test("back from the first page holds nothing up where the browser has no other to go to", () => {
  const browser = aBrowser();
  const navigation = aNavigation(browser);
  for (const way of ["login", "signUp", "verifyEmail"] as const) navigation.openEntrance(way);
  navigation.arrive();
  while (!browser.left) browser.history.back();
  navigation.showTab("dictionary");
  expect(addressOf(navigation.route)).toBe("/dictionary/search");
});

test("back stays at the door after a sign-out", () => {
  const browser = aBrowser("/user/settings");
  const navigation = aNavigation(browser);
  navigation.openPage("family");
  navigation.openEntrance("start");
  browser.history.back();
  expect(addressOf(navigation.route)).toBe("/start");
});

test("back from the teachers' pages leads to the tabs, also when it was the first page", () => {
  const followed = aNavigation(aBrowser("/teacher"));
  followed.arrive();
  followed.goBack();
  const opened = aNavigation(aBrowser("/user/settings"));
  opened.arrive();
  opened.openEntrance("teacher");
  expect(addressOf(opened.route)).toBe("/teacher");
  opened.goBack();
  expect([followed, opened].map(({ route }) => addressOf(route))).toEqual([
    "/lessons/path",
    "/user/settings",
  ]);
});

test.each([
  ["ada", "/word/%E5%A5%BD", "/word/%E5%A5%BD"],
  ["ben", "/word/%E5%A5%BD", "/lessons/path"],
  ["ada", "/teacher?class=c1", "/teacher?class=c1"],
])("after Ada's session ended by itself, %s comes back from %s to %s", (uid, left, shown) => {
  const navigation = aNavigation(aBrowser(left), uid);
  navigation.arrive();
  navigation.interrupt("ada");
  expect(addressOf(navigation.route)).toBe("/login");
  navigation.arrive();
  expect(addressOf(navigation.route)).toBe(shown);
});

test.each(["/practice/review", "/articles/shared", "/read/k7?from=friend"])(
  "a notice that leads to %s leaves a training open below it",
  (address) => {
    const browser = aBrowser("/practice/words");
    const navigation = aNavigation(browser);
    navigation.arrive();
    navigation.openPage("training", { text: "t1" });
    const { pages } = navigation.route;
    navigation.openAddress(address);
    expect(addressOf(navigation.route)).toBe(address);
    // It is still there, so it goes on where it was.
    expect(navigation.route.pages.practice).toEqual(pages.practice);
    while (addressOf(navigation.route) !== "/training?text=t1") browser.history.back();
    navigation.goBack();
    expect(addressOf(navigation.route)).toBe("/practice/words");
  },
);

test("the section to which a link led is the one with which its tab comes back", () => {
  const navigation = aNavigation(aBrowser("/practice/review"));
  navigation.arrive();
  navigation.showTab("dictionary");
  navigation.showTab("practice");
  expect(addressOf(navigation.route)).toBe("/practice/review");
});

test("back returns to the page of a link, also where an earlier link's page was replaced", () => {
  const browser = aBrowser("/joinfamily?id=f1");
  const earlier = aNavigation(browser);
  earlier.arrive();
  earlier.replacePage("family");
  browser.history.pushState(null, "", "/person/ada");
  const navigation = aNavigation(browser);
  navigation.arrive();
  navigation.openPage("follows", { uid: "ada", list: "followers" });
  navigation.goBack();
  expect(addressOf(navigation.route)).toBe("/person/ada");
});

test("a list of words is known by its own name", () => {
  const navigation = aNavigation(aBrowser("/practice/words"));
  navigation.openPage("words", WORD_LISTS.saved);
  expect(lookUpText(INTERFACE_TEXTS, screenCode(navigation.route))).toBe("Saved words");
});

test("a link waits at the door, also while another service signs the person in", () => {
  const browser = aBrowser("/share/article/k7");
  aNavigation(browser).openEntrance("login");
  browser.history.replaceState(null, "", "/start");
  const returned = aNavigation(browser);
  returned.arrive();
  expect(addressOf(returned.route)).toBe("/read/k7?from=link");
  returned.openEntrance("start");
  returned.openAddress("/word/a");
  returned.arrive();
  expect(addressOf(returned.route)).toBe("/word/a");
  returned.openEntrance("start");
  returned.arrive();
  expect(addressOf(returned.route)).toBe("/lessons/path");
});

test("a link is followed where the sign-up ends: in the tab that its mail opened, or after late questions", () => {
  const door = aBrowser("/share/article/k7");
  const { localStorage } = door;
  aNavigation(door).openEntrance("signUp");
  const mailed = aNavigation({ ...aBrowser("/"), localStorage });
  mailed.openEntrance("aboutYou");
  mailed.arrive();
  expect(addressOf(mailed.route)).toBe("/read/k7?from=link");
  mailed.openEntrance("aboutYou");
  mailed.arrive();
  expect(addressOf(mailed.route)).toBe("/read/k7?from=link");
  const next = aNavigation({ ...aBrowser("/"), localStorage });
  next.arrive();
  expect(addressOf(next.route)).toBe("/lessons/path");
});

test("back never leads to the door through which somebody came to what they asked for", () => {
  const browser = aBrowser("/word/好");
  const navigation = aNavigation(browser);
  navigation.openEntrance("start");
  navigation.openEntrance("login");
  navigation.openEntrance("aboutYou");
  navigation.arrive();
  expect(addressOf(navigation.route)).toBe("/word/%E5%A5%BD");
  browser.history.back();
  expect(addressOf(navigation.route)).toBe("/lessons/path");
});

test("a tab comes back with the section it was left with", () => {
  const navigation = aNavigation();
  navigation.showSection("list");
  navigation.showTab("user");
  navigation.showTab("lessons");
  expect(addressOf(navigation.route)).toBe("/lessons/list");
});

test("back skips a page that another took the place of, also when a question lay over it or after a reload", () => {
  const browser = aBrowser();
  const navigation = aNavigation(browser);
  navigation.openPage("newArticle");
  navigation.add("save?", () => {});
  navigation.remove("save?");
  navigation.replacePage("editArticle", { text: "t1" });
  navigation.goBack();
  expect(addressOf(navigation.route)).toBe("/lessons/path");
  navigation.openPage("newArticle");
  navigation.openPage("word", { word: "a" });
  navigation.goBack();
  expect(addressOf(navigation.route)).toBe("/write");
  navigation.add("save?", () => {});
  navigation.replacePage("editArticle", { text: "t1" });
  const reloaded = aNavigation(browser);
  reloaded.arrive();
  reloaded.goBack();
  expect(addressOf(reloaded.route)).toBe("/lessons/path");
});

test("the teachers' pages keep in their address what they show, and a lesson's steps leave none behind", () => {
  const browser = aBrowser("/teacher?class=c1&page=students");
  const navigation = aNavigation(browser);
  navigation.arrive();
  expect(navigation.route.parameters).toEqual({ class: "c1", page: "students" });
  navigation.replaceEntrance("teacher", { class: "c1", page: "lessons" });
  navigation.openEntrance("teacher", { class: "c1", step: "new" });
  navigation.replacePage("newArticle", { class: "c1" });
  expect(addressOf(navigation.route)).toBe("/write?class=c1");
  navigation.replacePage("lessonDates", { class: "c1", text: "t1" });
  expect(addressOf(navigation.route)).toBe("/lesson-dates/c1/t1");
  navigation.goBack();
  expect(addressOf(navigation.route)).toBe("/teacher?class=c1&page=lessons");
  navigation.goBack();
  expect(addressOf(navigation.route)).toBe("/teacher");
});

test("back from a lesson that was opened by its address leads to its class, then to all", () => {
  const navigation = aNavigation(aBrowser("/teacher?class=c1&page=lessons&lesson=t1"));
  navigation.arrive();
  const seen = ["once", "twice", "again"].map(() => {
    navigation.goBack();
    return addressOf(navigation.route);
  });
  expect(seen).toEqual(["/teacher?class=c1&page=lessons", "/teacher", "/lessons/path"]);
});

test("in the teachers' pages, too, what is tapped while the browser goes back comes after that", async () => {
  const browser = aBrowser("/teacher");
  const navigation = aNavigation(browser);
  navigation.arrive();
  navigation.openEntrance("teacher", { class: "a" });
  const { go } = browser.history;
  let answer = () => {};
  browser.history.go = (by) => void (answer = () => go(by));
  navigation.goBack();
  navigation.openEntrance("teacher", { class: "b" });
  answer();
  await vi.waitFor(() => expect(addressOf(navigation.route)).toBe("/teacher?class=b"));
  expect(browser.location.href).toBe("https://vexilo.test/teacher?class=b");
});

test("10,000 random ways with a browser that takes its time: what was opened last is in view", async () => {
  for (let seed = 1; seed <= 200; seed++) {
    const browser = aBrowser("/practice/words");
    const { go } = browser.history;
    const answers: (() => void)[] = [];
    browser.history.go = (by) => void answers.push(() => go(by));
    const settle = async () => {
      while (answers.length > 0) {
        answers.shift()!();
        await Promise.resolve();
      }
      for (let turn = 0; turn < 20; turn++) await Promise.resolve();
    };
    let now = 0;
    const navigation = aNavigation(browser, undefined, () => now);
    navigation.arrive();
    let opened = "";
    const sheets = new Set<string>();
    const see = (address: string, open: () => void) => () => {
      opened = address;
      open();
    };
    const word = () => `w${now}`;
    const gone = await wander(50, seededChance(seed), {
      ways: () => ({
        page: see(`/word/${word()}`, () => navigation.openPage("word", { word: word() })),
        notice: see(`/person/${word()}`, () => navigation.openAddress(`/person/${word()}`)),
        section: see("/user/awards", () => navigation.requestTab("user", "awards")),
        tab: see("", () => navigation.showTab("dictionary")),
        close: topPage(navigation.route) !== undefined && see("", navigation.goBack),
        sheet: () => {
          sheets.add(word());
          navigation.add(word(), () => sheets.delete(word()));
        },
        closeSheet: () => {
          for (const sheet of sheets) navigation.remove(sheet);
          sheets.clear();
        },
        back: async () => {
          await settle();
          opened = "";
          go(-1);
          await settle();
        },
        wait: settle,
      }),
      async check() {
        now += 400;
        if (answers.length > 0) return;
        await settle();
        const shown = addressOf(navigation.route);
        expect([shown, browser.location.href]).toEqual([opened || shown, `https://vexilo.test${shown}`]);
      },
    });
    expect(gone).toBe(50);
  }
});
