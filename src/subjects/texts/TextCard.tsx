import { observer } from "mobx-react-lite";
import {
  Chip,
  HanRunText,
  Icon,
  Ring,
  RoundButton,
  topicIcon,
  useChineseWriting,
} from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import { WORD_LISTS } from "../../journeys/wordLists.ts";
import { useLearner } from "../../learner/learner.ts";
import { dayText, momentText } from "../../rules/calendar.ts";
import { categoryTitle } from "../../rules/texts/categories.ts";
import type { TextListEntry } from "../../rules/texts/textListEntry.ts";
import { levelName } from "../../rules/words/hskLevels.ts";
import { AvatarOf } from "../accounts/index.ts";
import { newWordsOf, useWordsOfLevel, wordsToReview } from "../exercises/index.ts";
import styles from "./TextCard.module.css";

interface TextCardProps {
  entry: TextListEntry;
  onOpen: (entry: TextListEntry) => void;
  /** Lists of several levels say which one this is. */
  showLevel?: boolean;
  /** A tap opens the editor. */
  isEditing?: boolean;
}

/** A text in a list: how far the learner is, what is new, what is due. A tap anywhere but on its buttons opens it. */
export const TextCard = observer(function TextCard(props: TextCardProps) {
  const { entry, onOpen, showLevel = false, isEditing = false } = props;
  const learner = useLearner();
  const completion = learner.textProgress.completionOf(entry.id);
  const isNew = learner.textLists.isNew(entry);
  const isPreparing = entry.state === "inProgress";
  const isHomework = entry.deadline !== undefined && completion !== 1;
  return (
    <article className={`card ${styles.card} ${isEditing ? styles.editing : ""}`}>
      <Ring small done={completion ?? 0} icon={topicIcon(entry.category)} busy={isPreparing} />
      <div className={styles.texts}>
        <span className={`tiny dim ${styles.about}`}>
          {categoryTitle(entry.category)}
          {showLevel && <b>{levelName(entry.hskLevel)}</b>}
        </span>
        <button type="button" className={styles.open} disabled={isPreparing} onClick={() => onOpen(entry)}>
          <Title entry={entry} />
        </button>
        <div className={styles.marks}>
          {isNew && <Chip kind="new">New</Chip>}
          {completion === 1 ? <WordsToReview entry={entry} /> : <Deadline of={entry} />}
          {learner.account.role === "admin" && <NewWords entry={entry} />}
          {/* What is new is of these days, and of homework only the last one matters. */}
          {(isPreparing || !(isNew || isHomework)) && (
            <span className="tiny dim">{isPreparing ? "Preparing lesson..." : dayText(entry.date)}</span>
          )}
        </div>
      </div>
      <Side entry={entry} isEditing={isEditing} />
    </article>
  );
});

const Title = observer(function Title({ entry }: { entry: TextListEntry }) {
  const { englishTitle } = useLearner().settings.value;
  const { writtenTitle } = useChineseWriting();
  // An article that nobody has translated has its Chinese title in both places.
  if (englishTitle && !/\p{Script=Han}/u.test(entry.englishTitle)) return entry.englishTitle;
  return (
    <span className={styles.chinese}>
      <HanRunText text={writtenTitle(entry)} />
    </span>
  );
});

/** Homework can be done late, too. */
const Deadline = observer(function Deadline({ of: { deadline } }: { of: TextListEntry }) {
  const { clock } = useLearner();
  if (deadline === undefined) return null;
  const isLate = deadline < clock.now;
  return (
    <Chip kind={isLate ? "late" : "rest"} wraps>
      {isLate ? "Was due" : "Due"} {momentText(deadline, "d MMM")}
    </Chip>
  );
});

/** Words of a finished text that are due again; a tap lists them. */
const WordsToReview = observer(function WordsToReview({ entry }: { entry: TextListEntry }) {
  const learner = useLearner();
  useWordsOfLevel(entry.hskLevel);
  const due = wordsToReview(learner, entry);
  if (due.length === 0) return null;
  const open = () => journeys().openPage("words", { due: entry.id, ...WORD_LISTS.dueOfText });
  return (
    <button type="button" className={`chip gold ${styles.due}`} onClick={open}>
      <Icon name="repeat" size="small" />
      {due.length} to review
    </button>
  );
});

/** For administrators: the words of its level that a lesson still teaches them; a tap lists them. */
const NewWords = observer(function NewWords({ entry }: { entry: TextListEntry }) {
  const learner = useLearner();
  useWordsOfLevel(entry.hskLevel);
  const fresh = newWordsOf(learner, entry);
  if (fresh.length === 0) return null;
  const open = () => journeys().openPage("words", { words: fresh.join(), ...WORD_LISTS.ofText });
  return (
    <button type="button" className={`chip ${styles.due}`} onClick={open}>
      <Icon name="cards" size="small" />
      {fresh.length} new
    </button>
  );
});

/** At the end of the card: a heart, and whose text it is or who can read it. */
const Side = observer(function Side({ entry, isEditing }: { entry: TextListEntry; isEditing: boolean }) {
  const { uid, textProgress } = useLearner();
  const { id, creatorId } = entry;
  const isFavorite = textProgress.favorites?.has(id) ?? false;
  const isOwn = creatorId === uid;
  return (
    <>
      {isFavorite && <Icon name="heart" filled label="Favorite" className={styles.favorite} />}
      {isEditing && <Icon name="pencil-simple" size="small" />}
      {isOwn && !isEditing && <SharingButton entry={entry} />}
      {creatorId !== undefined && !isOwn && <AvatarOf uid={creatorId} />}
      {creatorId === undefined && !isFavorite && <Icon name="caret-right" size="small" />}
    </>
  );
});

/** Who can read the learner's own text; a tap leads to the sharing page. */
function SharingButton({
  entry: { id, visibility = [], userCount = 0, isInClass },
}: {
  entry: TextListEntry;
}) {
  const [icon, label] = visibility.includes("public")
    ? (["globe-simple", "Public"] as const)
    : visibility.includes("shared")
      ? (["link-simple", "Shared by link"] as const)
      : isInClass
        ? (["chalkboard-teacher", "Given to a class"] as const)
        : userCount > 0
          ? (["users", "Shared with friends"] as const)
          : (["lock-key", "Private"] as const);
  return (
    <RoundButton
      kind="flat"
      icon={icon}
      label={label}
      count={userCount}
      quietCount
      className={styles.sharing}
      onClick={() => journeys().openPage("shareArticle", { text: id })}
    />
  );
}
