import { reaction } from "mobx";
import { observer } from "mobx-react-lite";
import { useEffect, useRef } from "react";
import { Horizon, InputBar, TourStep, useChineseWriting, useGuidedTour } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { counted } from "../../../rules/wording.ts";
import { SearchResults } from "./SearchResults.tsx";
import { searchStore, type SearchStore } from "./searchStore.ts";
import css from "./search.module.css";

/** Scrolling through the results puts the keyboard away. */
const SCROLLED = 40;

/** One field for characters, pinyin and English. */
export const Section = observer(function Section() {
  const learner = useLearner();
  const search = learner.use(searchStore);
  const { traditionalOf } = useChineseWriting();
  useGuidedTour("search", "search");
  // What most people do next: the page of a word.
  useEffect(() => void import("../entry/WordPage.tsx").catch(() => {}), []);
  const anchor = useRef<HTMLDivElement>(null);
  // What is found anew begins at its top. Who comes back from a word finds the list as it was.
  useEffect(
    () =>
      reaction(
        () => search.answered,
        () => anchor.current?.closest(".page")?.scrollTo(0, 0),
      ),
    [search],
  );
  useEffect(() => followKeyboard(anchor.current!), []);
  const scrolledFrom = useRef(0);
  const hint = `${traditionalOf ? "漢字" : "汉字"}, pinyin, English`;
  const putKeyboardAway = () => {
    const field = document.activeElement;
    if (field instanceof HTMLElement && anchor.current?.contains(field)) field.blur();
  };
  return (
    <div
      ref={anchor}
      className={`screen ${css.search}`}
      onTouchStart={(event) => (scrolledFrom.current = event.touches[0]!.clientY)}
      onTouchMove={(event) => {
        if (Math.abs(event.touches[0]!.clientY - scrolledFrom.current) > SCROLLED) putKeyboardAway();
      }}
    >
      {!search.isNew && <Horizon />}
      <TourStep
        tourKey="search"
        title="Dictionary search"
        description="Our powerful dictionary allows you to look up Chinese characters, pinyin, or english terms"
        targetRadius={25}
        targetPadding={10}
      >
        <InputBar
          kind="search"
          idleHint="Search"
          activeHint={hint}
          value={search.text}
          onChange={(text) => void search.type(text)}
        />
      </TourStep>
      <p className="unseen" role="status">
        {foundCount(search)}
      </p>
      <SearchResults hint={hint} />
    </div>
  );
});

/** iPhones move all up until the field stands over their keyboard: the list then begins where the screen does. */
function followKeyboard(page: HTMLElement) {
  const ended = new AbortController();
  const { signal } = ended;
  const inView = window.visualViewport;
  const follow = () => {
    const isTyping = page.contains(document.activeElement);
    page.style.marginTop = isTyping ? `${inView?.offsetTop}px` : "";
  };
  for (const moved of ["resize", "scroll"]) inView?.addEventListener(moved, follow, { signal });
  page.addEventListener("focusout", follow, { signal });
  return () => ended.abort();
}

function foundCount({ isEmpty, answered, text, matches }: SearchStore) {
  if (isEmpty || answered !== text) return "";
  return matches.length === 0 ? "No words found" : `${counted(matches.length, "word")} found`;
}
