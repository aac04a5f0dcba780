import { observer } from "mobx-react-lite";
import { Chip, takeFocus, topicIcon } from "../../../controls/index.ts";
import { categoryTitle } from "../../../rules/texts/categories.ts";
import { type OnboardingStepProps, Fault } from "./Fault.tsx";
import { TOPICS_TO_ASK } from "./onboarding.ts";
import styles from "./OnboardingPage.module.css";

export const TopicsStep = observer(function TopicsStep({ onboarding }: OnboardingStepProps) {
  return (
    <>
      <h1 ref={takeFocus}>Select topics you are interested in</h1>
      <div className={styles.topics}>
        {TOPICS_TO_ASK.map((topic) => (
          <Chip
            key={topic}
            icon={topicIcon(topic)}
            kind={onboarding.topics.includes(topic) ? "on" : "rest"}
            onClick={() => onboarding.toggleTopic(topic)}
          >
            {categoryTitle(topic)}
          </Chip>
        ))}
      </div>
      <Fault onboarding={onboarding} step="topics" />
    </>
  );
});
