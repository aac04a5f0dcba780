import { observer } from "mobx-react-lite";
import { useState } from "react";
import {
  AboveTabs,
  Amount,
  Button,
  Card,
  Chip,
  Frame,
  TourStep,
  useGuidedTour,
} from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { useLearner } from "../../../learner/learner.ts";
import { countDue } from "../engine/chooseWords.ts";
import { SkillsPanel, useChosenSkills } from "./SkillsPanel.tsx";
import { TrainingOptions } from "./trainingOptions.ts";
import styles from "./TrainingSection.module.css";

/** Practice of all that is due. The choice stays as long as the app runs. */
export const Section = observer(function TrainingSection() {
  const [options] = useState(() => new TrainingOptions());
  const skills = useChosenSkills(options);
  useGuidedTour("training", "skills");
  return (
    <Frame className={styles.page} landscape="foot">
      <h2>Select skills for spaced repetition training</h2>
      <Card className={`stack ${styles.card}`}>
        <h2>Personalized spaced repetition</h2>
        <p className={`dim ${styles.about}`}>
          Select the exercises you want to practice and start your personalized training session on the words
          you have previously learned
        </p>
        <DueCount />
        <TourStep
          tourKey="skills"
          title="Your own training"
          description="Choose what to practice. The words come by themselves: those that are due, and a few new ones"
          targetRadius={25}
        >
          <SkillsPanel options={options} />
        </TourStep>
      </Card>
      <AboveTabs>
        <Button
          wide
          disabled={skills.length === 0}
          onClick={() => journeys().startTraining({ skills, includePinyin: options.includePinyin })}
        >
          Start training session
        </Button>
      </AboveTabs>
    </Frame>
  );
});

const DueCount = observer(function DueCount() {
  const { wordProgress, settings } = useLearner();
  const due =
    wordProgress.due &&
    countDue(wordProgress.due, (word) => wordProgress.records.get(word), settings.hskLevel);
  return (
    <p className={styles.due}>
      <Chip wraps icon="clock-counter-clockwise" kind={due ? "gold" : "rest"}>
        {due === undefined ? (
          <>
            <Amount value={due} /> words are due
          </>
        ) : due === 0 ? (
          "No word is due"
        ) : due === 1 ? (
          "1 word is due"
        ) : (
          `${due} words are due`
        )}
      </Chip>
    </p>
  );
});
