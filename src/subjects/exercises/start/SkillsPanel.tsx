import { observer } from "mobx-react-lite";
import { CheckRow, Icon, showNotice, type IconName } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import type { TrainingSkill } from "../../../rules/records/codes.ts";
import { showMicrophoneAccessDialog } from "../speaking/microphone.ts";
import { type Obstacle, OBSTACLES, speakingObstacle } from "../speaking/obstacle.ts";
import type { TrainingOptions } from "./trainingOptions.ts";
import styles from "./SkillsPanel.module.css";

const TILES: readonly { skill: TrainingSkill; label: string; icon: IconName }[] = [
  { skill: "reading", label: "Reading", icon: "book-open" },
  { skill: "listening", label: "Listening", icon: "headphones" },
  { skill: "writing", label: "Writing", icon: "pencil-line" },
  { skill: "speaking", label: "Speaking", icon: "microphone" },
];

const explain = (obstacle: Obstacle) =>
  obstacle === "refused" ? void showMicrophoneAccessDialog() : showNotice(OBSTACLES[obstacle]);

/** The skills to practise, and whether pinyin is asked. */
export const SkillsPanel = observer(function SkillsPanel({ options }: { options: TrainingOptions }) {
  const speakingIsOff = speakingObstacle(useLearner());
  return (
    <div>
      <div className={styles.skills}>
        {TILES.map(({ skill, label, icon }) => {
          const obstacle = skill === "speaking" ? speakingIsOff : undefined;
          // Nobody can mend that.
          if (obstacle === "missing") return null;
          const isOn = !obstacle && options.selected.has(skill);
          return (
            <button
              type="button"
              key={skill}
              className={styles.skill}
              aria-pressed={isOn}
              aria-disabled={obstacle !== undefined}
              onClick={() => (obstacle ? explain(obstacle) : options.toggle(skill))}
            >
              <Icon name={icon} size="large" filled={isOn} />
              {label}
            </button>
          );
        })}
      </div>
      <CheckRow ticked={options.includePinyin} onToggle={options.togglePinyin}>
        Include pinyin exercises
      </CheckRow>
    </div>
  );
});

/** The chosen skills that can be practised now. */
export function useChosenSkills({ skills }: TrainingOptions): readonly TrainingSkill[] {
  return speakingObstacle(useLearner()) ? skills.filter((skill) => skill !== "speaking") : skills;
}
