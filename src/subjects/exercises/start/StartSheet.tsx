import { observer } from "mobx-react-lite";
import { useState } from "react";
import { Button, Sheet } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { TrainingRequest } from "../../../journeys/trainingRequest.ts";
import { SkillsPanel, useChosenSkills } from "./SkillsPanel.tsx";
import { TrainingOptions } from "./trainingOptions.ts";

interface StartSheetProps {
  open: boolean;
  onClose: () => void;
  /** What is practised; the sheet adds how. */
  training: TrainingRequest;
}

/** Asks what to practise of these words, and begins. */
export const StartSheet = observer(function StartSheet({ open, onClose, training }: StartSheetProps) {
  const [options] = useState(() => new TrainingOptions());
  const skills = useChosenSkills(options);
  const start = () => {
    onClose();
    const { includePinyin } = options;
    journeys().startTraining({ ...training, skills, includePinyin });
  };
  return (
    <Sheet
      open={open}
      onClose={onClose}
      title="Practice words"
      foot={
        <Button wide disabled={skills.length === 0} onClick={start}>
          Start training
        </Button>
      }
    >
      <SkillsPanel options={options} />
    </Sheet>
  );
});
