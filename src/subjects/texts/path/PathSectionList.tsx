import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { TourStep } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import type { TextListEntry } from "../../../rules/texts/textListEntry.ts";
import { openText } from "../opening.ts";
import { PathNode } from "./PathNode.tsx";
import { isRowOpen, reviewId, rowsOf } from "./pathRows.ts";
import { ReviewNode } from "./ReviewNode.tsx";
import { Trail } from "./Trail.tsx";
import styles from "./PathSectionList.module.css";

interface PathSectionListProps {
  /** The texts in their order. */
  entries: readonly TextListEntry[];
  /** HSK level of the reviews between them. */
  hskLevel: number;
  /** Letters and digits that tell the reviews of this list from those of others. */
  id: string;
  /** Every text can be opened, whatever was read before. */
  allOpen?: boolean;
  onOpen?: (entry: TextListEntry) => void;
  /** What stands below the title of a text. */
  below?: (entry: TextListEntry) => ReactNode;
  /** The step of a guided tour that explains where the learner goes on. */
  tourKey?: string;
}

/** Texts as a path to walk, with reviews of their words in between: `<PathSectionList entries={…} allOpen … />`. */
export const PathSectionList = observer(function PathSectionList(props: PathSectionListProps) {
  const { entries, hskLevel, id, allOpen = false, onOpen = openText, below, tourKey } = props;
  const { textProgress } = useLearner();
  const completionOf = (textId: string) => textProgress.completionOf(textId) ?? 0;
  const completions = entries.map((entry) => completionOf(entry.id));
  const rows = rowsOf(hskLevel, id, entries.length);
  const completionOfReview = (review: number) =>
    textProgress.records.get(reviewId(hskLevel, id, review))?.completion;
  const here = completions.findIndex((completion) => completion < 1);
  return (
    <ol className={styles.path}>
      {rows.map((one, row) => {
        const { texts: indexes, review } = one;
        const isWalked = review
          ? [completionOf(reviewId(hskLevel, id, review)) === 1]
          : indexes.map((index) => completions[index] === 1);
        const isOpen = allOpen || isRowOpen(one, completions, completionOfReview);
        return (
          <li key={row} className={styles.row}>
            <Trail rows={rows} index={row} isWalked={isWalked} />
            {review ? (
              <ReviewNode
                id={reviewId(hskLevel, id, review)}
                texts={indexes.map((index) => entries[index]!.id)}
                isOpen={isOpen}
              />
            ) : (
              indexes.map((index) => (
                <Explained key={entries[index]!.id} tourKey={index === here && isOpen ? tourKey : undefined}>
                  <PathNode
                    entry={entries[index]!}
                    isOpen={isOpen}
                    isHere={!allOpen && index === here}
                    onOpen={onOpen}
                    below={below?.(entries[index]!)}
                  />
                </Explained>
              ))
            )}
          </li>
        );
      })}
    </ol>
  );
});

const Explained = ({ tourKey, children }: { tourKey: string | undefined; children: ReactNode }) =>
  tourKey === undefined ? (
    children
  ) : (
    <TourStep
      tourKey={tourKey}
      title="Learning Path"
      description="This is the first unlocked article in your learning path. The next articles are unlocked when you complete the article through the lesson training exercises"
      targetRadius={25}
      targetPadding={0}
    >
      {children}
    </TourStep>
  );
