import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import {
  breakingBetween,
  HanRunText,
  Ring,
  type IconName,
  type ListedTitle,
  useChineseWriting,
} from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { Known } from "../../../learner/knowledge.ts";
import { useLearner } from "../../../learner/learner.ts";
import styles from "./NodeButton.module.css";

interface NodeProps extends ListedTitle {
  icon: IconName;
  title: string;
  completion: Known<number>;
  /** One that was begun is open, whatever lies before it. */
  isOpen: boolean;
  /** It was tapped, and what it opens is on its way. */
  busy?: boolean;
  /** The learner goes on here. */
  isHere?: boolean;
  onClick: () => void;
  /** Badges over the lower edge of the ring. */
  children?: ReactNode;
  /** Below the title. */
  below?: ReactNode;
}

/** A ring of the learning path with its title. While it is shut, a tap tells why. */
export const NodeButton = observer(function NodeButton(props: NodeProps) {
  const { icon, completion, isOpen, isHere = false, busy, onClick, children, below } = props;
  const isLoading = completion === undefined;
  const isShut = isLoading || !(isOpen || completion > 0);
  const tellWhy = () =>
    journeys().tell(
      isLoading
        ? "Lessons are still loading. Please wait..."
        : "To unlock this lesson, get full golden completion rings in all previous exercises",
    );
  const state = isLoading
    ? "Loading"
    : isShut
      ? "Locked"
      : completion === 1
        ? "Complete"
        : `${Math.round(completion * 100)}% complete`;
  return (
    <div className={`${styles.place} ${isShut ? styles.shut : ""}`}>
      <button
        type="button"
        className={styles.node}
        aria-disabled={isShut}
        aria-busy={busy}
        aria-current={isHere && !isShut ? "step" : undefined}
        onClick={isShut ? tellWhy : onClick}
      >
        <Ring icon={icon} done={completion ?? 0} shut={isShut} busy={busy} label={state} />
        {isHere && !isShut && <Pennant />}
        <NodeTitle {...props} />
      </button>
      {children && <div className={styles.badges}>{children}</div>}
      {below}
    </div>
  );
});

/** In English or Chinese, as the learner likes it. */
export const NodeTitle = observer(function NodeTitle(props: ListedTitle & Pick<NodeProps, "title">) {
  const { englishTitle } = useLearner().settings.value;
  const { writtenTitle } = useChineseWriting();
  if (englishTitle && !/\p{Script=Han}/u.test(props.title))
    return <span className={styles.english}>{props.title}</span>;
  return (
    <span className={styles.chinese}>
      <HanRunText text={breakingBetween(props.titleWords, writtenTitle(props))} />
    </span>
  );
});

const Pennant = () => (
  <svg className={styles.pennant} viewBox="0 0 40 44" aria-hidden="true">
    <path className={styles.pole} d="M4 3v38" />
    <path className={styles.cloth} d="M6 4h32l-7 8.500 7 8.500H6z" />
  </svg>
);
