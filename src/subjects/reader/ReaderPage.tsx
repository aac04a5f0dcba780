import { useCallback, useEffect, useState } from "react";
import {
  Bone,
  Empty,
  Loading,
  NoConnection,
  openUnasked,
  Frame,
  tellBrokenOff,
  tellUnheard,
  TakesLong,
} from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import type { PageProps } from "../../journeys/pages.ts";
import { useLearner, type Learner } from "../../learner/learner.ts";
import { playCue } from "../../learner/sound/cues.ts";
import { soundFiles } from "../../learner/sound/soundFiles.ts";
import { SoundPlayer } from "../../learner/sound/soundPlayer.ts";
import { wordSounds } from "../../learner/sound/wordSounds.ts";
import { textRepository, type MissingText } from "../../learner/texts/textRepository.ts";
import { translations } from "../../learner/texts/translations.ts";
import { useAnswer } from "../../learner/useAnswer.ts";
import { wordRepository } from "../../learner/words/wordRepository.ts";
import { typeOfTextId } from "../../rules/texts/textProgress.ts";
import type { LearningText } from "../../rules/texts/texts.ts";
import { Reader } from "./reader.ts";
import { ReaderScreen } from "./ReaderScreen.tsx";

const NOT_FOR_ALL = {
  title: "Article not found",
  text: "The article you are trying to access is not available for public access or has been removed.",
};

const LESSON_GONE = { title: "Lesson not found", text: "It is no longer among the lessons." };

const PROBLEMS: Record<MissingText, { title: string; text: string }> = {
  gone: {
    title: "Article deleted",
    text: "This article has been deleted by the creator. Please contact the creator of the article for more information.",
  },
  unfinished: { title: "Not ready yet", text: "This text is still being prepared. Try again in a while." },
  "not-shared": {
    title: "Article not shared",
    text: "This article is not shared by the creator anymore. If you want to read the article, you can ask the user to share it with you again.",
  },
};

export function Page({ parameters }: PageProps) {
  const textId = parameters.text ?? "";
  const isSent = parameters.from === "link";
  const learner = useLearner();
  const find = useCallback(() => findText(learner, textId, isSent), [learner, textId, isSent]);
  const { value: found, knowledge, askAgain } = useAnswer(find);
  const text = useNewest(found);
  if (typeof text === "object") return <OpenText key={textId} text={text} />;
  if (knowledge === "loading") return <TextOnItsWay onRetry={askAgain} />;
  const isLessonGone = text === "gone" && typeOfTextId(textId) === "lesson";
  const problem = text && (isLessonGone ? LESSON_GONE : isSent ? NOT_FOR_ALL : PROBLEMS[text]);
  return (
    <Frame onBack={() => journeys().goBack()} backIcon="close" landscape="foot">
      {problem ? (
        <Empty alone {...problem} />
      ) : (
        <NoConnection
          alone
          text="This text is not on your phone yet. Try again when you are online."
          onRetry={askAgain}
        />
      )}
    </Frame>
  );
}

/** What came by a link stands among the shared articles, until it can't be read any more. */
async function findText(learner: Learner, textId: string, isSent: boolean) {
  const { textLists, textProgress } = learner;
  // It opens where it was left, also on another phone.
  const [found] = await Promise.all([
    learner.use(textRepository).find(textId),
    learner.ready,
    textProgress.ready,
  ]);
  if (typeof found === "object" && found.learningTextType === "shared") {
    if (isSent) textLists.keepLinked(textId);
    textLists.renewLinked(found);
  }
  if (typeof found === "object") return learner.use(translations).completed(found);
  forgetRefused(learner, textId, found);
  return found;
}

function forgetRefused({ textLists }: Learner, textId: string, problem: MissingText) {
  if (problem !== "unfinished" && textLists.isLinked(textId)) textLists.forgetLinked(textId);
}

type Found = LearningText | MissingText;

/**
 * The text opened at once, from the phone: what the server has to say takes its place as soon as there is a line, and each
 * time somebody comes back to the page.
 */
function useNewest(found: Found | undefined) {
  const learner = useLearner();
  const [latest, setLatest] = useState<{ found: Found; now: Found }>();
  useEffect(() => {
    if (typeof found !== "object") return;
    const { textId } = found;
    const hidden = new AbortController();
    const texts = learner.use(textRepository);
    const asking = learner.surroundings.ask(() => texts.newsOf(textId), { until: hidden.signal });
    const showNews = (now: Found | null) => {
      if (!now) return;
      if (typeof now === "string") forgetRefused(learner, textId, now);
      else learner.textLists.renewLinked(now);
      setLatest((before) => {
        const shownText = before?.found === found ? before.now : found;
        return isSame(shownText, now) ? before : { found, now };
      });
    };
    asking.then(showNews, () => {});
    return () => hidden.abort();
  }, [learner, found]);
  return latest && latest.found === found ? latest.now : found;
}

const linesOf = (text: Found) => (typeof text === "object" ? text.sentences : text);
/** Who may read it and the like changes nothing for whoever reads. */
const isSame = (one: Found, other: Found) => JSON.stringify(linesOf(one)) === JSON.stringify(linesOf(other));

const TextOnItsWay = ({ onRetry }: { onRetry: () => void }) => (
  <Frame onBack={() => journeys().goBack()} backIcon="close" landscape="foot">
    <Loading>
      <div className="stack">
        <Bone width="70%" height={90} />
        <Bone width="80%" height={90} />
      </div>
    </Loading>
    <TakesLong onRetry={onRetry} />
  </Frame>
);

function openReader(learner: Learner, text: LearningText) {
  const sounds = learner.use(soundFiles);
  return new Reader(text, {
    learner,
    words: learner.use(wordRepository),
    player: new SoundPlayer(sounds),
    sounds,
    playCue,
    openUnasked,
    unheard: tellUnheard,
    brokenOff: tellBrokenOff,
    prepareWord: (word, pinyin) => void learner.use(wordSounds).prepare(word, pinyin),
  });
}

/** The text opens once: another script or font shows without starting over, and so does a correction. */
function OpenText({ text }: { text: LearningText }) {
  const learner = useLearner();
  const [reader, setReader] = useState(() => openReader(learner, text));
  if (reader.text !== text) setReader(openReader(learner, text).goOnFrom(reader));
  useEffect(() => {
    reader.open();
    return reader.close;
  }, [reader]);
  return <ReaderScreen reader={reader} />;
}
