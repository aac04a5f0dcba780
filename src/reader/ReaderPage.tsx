/*
 * Finds a text by its id and opens it in a reader, with grey shapes while it waits and an
 * explanation when it cannot. `Page` makes one promise for each text and attempt, `Found` suspends
 * on it and then shows the reader or the problem. `findText` answers a failed read with a
 * `Problem` instead of throwing, and a retry raises `attempt`, which makes a new promise.
 */
import { Suspense, use, useEffect, useMemo, useState } from "react";
import { isCloudError } from "../cloud/errors.ts";
import { typeOfTextId } from "../content/text-progress.ts";
import { learningTextFromDocument, type LearningText } from "../content/texts.ts";
import { Bone, Button, Empty, Loading, Page as Frame, useChineseWriting } from "../controls/index.ts";
import { useLearner, type Learner } from "../data/learner.ts";
import { SoundFiles } from "../data/sound/soundFiles.ts";
import { SoundPlayer } from "../data/sound/soundPlayer.ts";
import { wordRepository } from "../data/words/wordRepository.ts";
import { journeys } from "../journeys/journeys.ts";
import type { PageProps } from "../journeys/pages.ts";
import { Reader } from "./reader.ts";
import { ReaderScreen } from "./ReaderScreen.tsx";

type Problem = "gone" | "not-shared" | "unreachable";

const PROBLEMS: Record<Problem, { title: string; text: string }> = {
  gone: { title: "This text is gone", text: "Its author has deleted it." },
  "not-shared": { title: "Article not shared", text: "Its author no longer shares this text with you." },
  unreachable: {
    title: "No connection",
    text: "This text is not on your phone yet. Try again when you are online.",
  },
};

export function Page({ parameters }: PageProps) {
  const textId = parameters.text ?? "";
  const learner = useLearner();
  const [attempt, setAttempt] = useState(0);
  // `use` needs the same promise on every render, or it would suspend over and over. The memo sits
  // above the Suspense boundary because state in `Found` is dropped when its first render
  // suspends. Waiting for `learner.ready` as well keeps the reader from being built too early.
  const finding = useMemo(
    () => Promise.all([findText(learner, textId), learner.ready]).then(([found]) => found),
    // oxlint-disable-next-line react/exhaustive-deps -- another attempt finds anew
    [learner, textId, attempt],
  );
  return (
    <Suspense fallback={<Waiting />}>
      <Found key={textId} finding={finding} onRetry={() => setAttempt(attempt + 1)} />
    </Suspense>
  );
}

function Found({ finding, onRetry }: { finding: Promise<LearningText | Problem>; onRetry: () => void }) {
  // Once the promise has settled, an object is the text and a string names the problem.
  const found = use(finding);
  if (typeof found === "object") return <OpenText text={found} />;
  return (
    <Frame onBack={() => journeys().goBack()} backIcon="close" landscape="foot">
      <Empty {...PROBLEMS[found]}>
        {found === "unreachable" && <Button onClick={onRetry}>Try again</Button>}
      </Empty>
    </Frame>
  );
}

const Waiting = () => (
  <Frame onBack={() => journeys().goBack()} backIcon="close" landscape="foot">
    <Loading>
      <div className="stack">
        <Bone width="70%" height={90} />
        <Bone width="80%" height={90} />
      </div>
    </Loading>
  </Frame>
);

async function findText(learner: Learner, textId: string): Promise<LearningText | Problem> {
  // Every type other than "lesson" is read from the private collection.
  const type = typeOfTextId(textId);
  const collection = type === "lesson" ? "cn_articles_lessons" : "cn_articles_private";
  try {
    const data = await learner.cloud.read(`${collection}/${textId}`);
    const report = (fault: string) => learner.surroundings.reportError("read text", fault);
    // Only an explicit `false` in `active` hides a text; a document without the field is still
    // read. No usable text also ends as "gone".
    return (data?.active !== false && learningTextFromDocument(textId, type, data, report)) || "gone";
  } catch (error) {
    // Whatever else is thrown in the block becomes "unreachable", the one problem with a button to
    // try again.
    return isCloudError(error, "permission-denied") ? "not-shared" : "unreachable";
  }
}

/** The text opens once: another script or font shows without starting over. */
function OpenText({ text }: { text: LearningText }) {
  const learner = useLearner();
  const writing = useChineseWriting();
  // The initializer runs once for each mount, so later renders keep the reader and its player.
  // Another text gets a new one through the key on `Found`.
  const [reader] = useState(
    () =>
      new Reader(text, {
        learner,
        writing,
        words: learner.use(wordRepository),
        player: new SoundPlayer(new SoundFiles()),
      }),
  );
  // `close` is itself the cleanup and runs when the page goes away; it is called without its
  // object, so it must be bound.
  useEffect(() => reader.close, [reader]);
  return <ReaderScreen reader={reader} />;
}
