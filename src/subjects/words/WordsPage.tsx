import { when } from "mobx";
import { observer } from "mobx-react-lite";
import { useCallback, useState } from "react";
import { RowsPlaceholder, Dock, Frame, Waiting } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import type { PageProps } from "../../journeys/pages.ts";
import { WORD_LISTS } from "../../journeys/wordLists.ts";
import { interfaceTexts } from "../../learner/interfaceTextStore.ts";
import type { Known } from "../../learner/knowledge.ts";
import { useLearner, type Learner } from "../../learner/learner.ts";
import { textWordLists } from "../../learner/texts/textWordLists.ts";
import { useAnswer } from "../../learner/useAnswer.ts";
import { wordRepository } from "../../learner/words/wordRepository.ts";
import { writingStore } from "../../learner/words/writingStore.ts";
import { SECOND, within } from "../../rules/time.ts";
import { isStudied, type WordProgress } from "../../rules/words/wordProgress.ts";
import { asRead, indexText, loadText, wordsToReview } from "../exercises/index.ts";
import { EVERYTHING } from "./filterWords.ts";
import { PractiseWords } from "./PractiseWords.tsx";
import { WordList } from "./wordList.ts";
import { WordListView } from "./WordListView.tsx";
import styles from "./WordListView.module.css";

/** The levels of the words are on the phone, or a short answer away. */
const PATIENCE_WITH_LEVELS = 2 * SECOND;

/**
 * A list of words with its filters. The parameters say which:
 * - `text`: the words of this text; `words`: these, parted by commas; `level`: all of this HSK level;
 * - `own`: those behind a figure of the learner's progress, which can be thousands;
 * - `due`: those of this finished text that are due again;
 * - `stages`: the word levels to begin with, such as "001111" for those well known; `hskLevels` likewise, with words of
 *   no level at the end. When no word of a text fits, all are shown;
 * - `title` and `about`: keys of the interface texts above the list.
 */
export const Page = observer(function Page({ parameters }: PageProps) {
  const learner = useLearner();
  const list = useWordList(learner, parameters);
  const { text, due } = parameters;
  const lesson = text ?? due;
  const { title, about } = { ...(text ? WORD_LISTS.ofText : WORD_LISTS.words), ...parameters };
  const texts = learner.use(interfaceTexts).table;
  return (
    <Frame
      title={texts[title] ?? "Words"}
      onBack={() => journeys().goBack()}
      dock={
        list && (
          <Dock>
            <PractiseWords list={list} {...(lesson !== undefined && { textId: lesson })} />
          </Dock>
        )
      }
    >
      {texts[about] && <p className={styles.about}>{texts[about]}</p>}
      {list ? (
        <WordListView
          list={list}
          nothing={NOTHING[due !== undefined ? "due" : text !== undefined ? "text" : (parameters.own ?? "")]}
        />
      ) : (
        <Waiting text="These words come as soon as you are online.">
          <RowsPlaceholder />
        </Waiting>
      )}
    </Frame>
  );
});

function useWordList(learner: Learner, parameters: PageProps["parameters"]) {
  const [asked] = useState(parameters);
  const makeList = useCallback(async () => {
    const flags = (all: readonly boolean[], chosen?: string) =>
      chosen === undefined ? all : all.map((_, index) => chosen[index] === "1");
    const filter = {
      ...EVERYTHING,
      wordLevels: flags(EVERYTHING.wordLevels, asked.stages),
      hskLevels: flags(EVERYTHING.hskLevels, asked.hskLevels),
    };
    const repository = learner.use(wordRepository);
    // Right after the start no word has its level yet, and none would seem to fit.
    if (asked.hskLevels !== undefined)
      await within(repository.loadLevels(), PATIENCE_WITH_LEVELS).catch(() => {});
    const words = await loadWords(learner, asked);
    const lesson = asked.text ?? asked.due;
    const text = lesson === undefined ? undefined : await loadText(learner, lesson);
    const index = text && indexText(text, await learner.use(writingStore).arrived());
    const list = new WordList(learner, {
      words,
      own: asked.own !== undefined,
      filter,
      ...(index && { asRead: async (word) => asRead(index, word) }),
    });
    if (asked.text !== undefined && list.matching?.length === 0) list.change(EVERYTHING);
    return list;
  }, [learner, asked]);
  return useAnswer(makeList).value;
}

/** What a list says that has no word, though the learner knows some. */
const NOTHING: Readonly<Record<string, string>> = {
  studiedToday: "No words studied yet today",
  leveledToday: "No words leveled up yet today",
  studied: "No words practiced yet",
  saved: "No words saved yet",
  due: "All reviewed",
  text: "This text has no words, or it is no longer shared with you",
};

const wordsWith = ({ all }: Learner["wordProgress"], fits: (word: WordProgress) => boolean) =>
  all && [...all.values()].filter(fits).map((word) => word.simplified);

/** These go on while somebody practises. */
const LIVE = new Map<string, (learner: Learner) => Known<readonly string[]>>([
  ["studiedToday", ({ days }) => days.words?.studied],
  ["leveledToday", ({ days }) => days.words?.leveled],
]);
/** From these a word without its star would go at once. */
const FIXED = new Map<string, (learner: Learner) => Known<readonly string[]>>([
  ["studied", ({ wordProgress: words }) => wordsWith(words, isStudied)],
  ["saved", ({ wordProgress: words }) => wordsWith(words, ({ saved }) => saved)],
]);

async function loadWords(
  learner: Learner,
  { own = "", due, text, words, level }: PageProps["parameters"],
): Promise<() => Known<readonly string[]>> {
  const live = LIVE.get(own);
  if (live) return () => live(learner);
  const fixed = FIXED.get(own);
  if (fixed) {
    await when(() => fixed(learner) !== undefined);
    const found = fixed(learner);
    return () => found;
  }
  if (due !== undefined) {
    const { hskLevel = 0 } = learner.textProgress.records.get(due) ?? {};
    learner.use(textWordLists).follow(hskLevel);
    return () => learner.wordProgress.due && wordsToReview(learner, { id: due, hskLevel });
  }
  if (words !== undefined) return () => words.split(",");
  const found = await wordsFrom(learner, text, level);
  return () => found;
}

async function wordsFrom(learner: Learner, text?: string, level?: string): Promise<readonly string[]> {
  if (text !== undefined) return (await loadText(learner, text))?.words ?? [];
  // The filters go by what the learner knows of them.
  await when(() => learner.wordProgress.all !== undefined);
  return learner.use(wordRepository).wordsOfLevel(Number(level ?? learner.settings.hskLevel));
}
