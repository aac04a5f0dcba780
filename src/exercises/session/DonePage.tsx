import { observer } from "mobx-react-lite";
import { useEffect, useState } from "react";
import type { WordDetails } from "../../content/words.ts";
import { Bear, Bone, Button, Chip, Dock, Loading, Page as Frame } from "../../controls/index.ts";
import { useLearner } from "../../data/learner.ts";
import { wordRepository } from "../../data/words/wordRepository.ts";
import { wordFromDetails, WordRow } from "../../dictionary/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import type { PageProps } from "../../journeys/pages.ts";
import { DAILY_GOAL } from "../../content/study-days.ts";
import styles from "./DonePage.module.css";

/** The end of a training: praise, what it did for today, and its words. */
export const Page = observer(function DonePage({ parameters }: PageProps) {
  const { days, words } = useLearner();
  const details = useDetails(parameters.words ?? "");
  const risen = new Set(parameters.risen?.split(","));
  const studied = days.words.studied.length;
  return (
    <Frame
      landscape="top"
      dock={
        <Dock>
          <Button wide onClick={() => journeys().goBack()}>
            Return
          </Button>
        </Dock>
      }
    >
      <div className={styles.praise}>
        <Bear pose="trophy" height={170} />
        <h1>Congratulations!</h1>
        <p>
          You have successfully completed this exercise session! Below, you'll find a recap of the key
          vocabulary and concepts you mastered
        </p>
        <div className={styles.streak}>
          <Chip icon="fire" kind={studied >= DAILY_GOAL ? "gold" : "rest"}>
            {studied >= DAILY_GOAL
              ? `Goal met: ${studied} words today`
              : `${studied} of ${DAILY_GOAL} words today`}
          </Chip>
        </div>
      </div>
      <div className="stack">
        {details ? (
          details.map((word) => (
            <WordRow
              key={word.word}
              word={wordFromDetails(word)}
              progress={words.records.get(word.word)}
              onClick={() => journeys().openWordEntry(word.word)}
            >
              {risen.has(word.word) && (
                <Chip kind="gold" icon="arrow-up">
                  Level up
                </Chip>
              )}
            </WordRow>
          ))
        ) : (
          <Loading>
            <div className="stack">
              {Array.from({ length: 6 }, (_, row) => (
                <Bone key={row} height={84} />
              ))}
            </div>
          </Loading>
        )}
      </div>
    </Frame>
  );
});

/** Undefined while they load. */
function useDetails(words: string) {
  const learner = useLearner();
  const [details, setDetails] = useState<readonly WordDetails[]>();
  useEffect(() => {
    let shown = true;
    const show = (found: readonly WordDetails[]) => shown && setDetails(found);
    const asked = words.split(",").filter(Boolean);
    void learner
      .use(wordRepository)
      .briefDetails(asked)
      .then(show, () => show([]));
    return () => void (shown = false);
  }, [learner, words]);
  return details;
}
