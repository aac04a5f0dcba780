import { observer } from "mobx-react-lite";
import type { TrainingSkill } from "../../content/codes.ts";
import { CheckRow, Icon, showNotice, type IconName } from "../../controls/index.ts";
import { useLearner } from "../../data/learner.ts";
import { KINDS_BY_SKILL, SPEAKING_PER_DAY } from "../engine/exerciseKinds.ts";
import { SCREENS } from "../kinds/screens.ts";
import type { TrainingOptions } from "./trainingOptions.ts";
import styles from "./SkillsPanel.module.css";

const TILES: readonly { skill: TrainingSkill; label: string; icon: IconName }[] = [
  { skill: "reading", label: "Reading", icon: "book-open" },
  { skill: "listening", label: "Listening", icon: "headphones" },
  { skill: "writing", label: "Writing", icon: "pencil-line" },
  { skill: "speaking", label: "Speaking", icon: "microphone" },
];
/** Skills that have exercises in this version. */
const OFFERED = TILES.filter(({ skill }) => KINDS_BY_SKILL[skill].some((kind) => SCREENS[kind]));

const LIMIT = "You’ve reached today’s speaking limit. It will reset at midnight for more practice tomorrow";

/** The skills to practise, and whether pinyin is asked. */
export const SkillsPanel = observer(function SkillsPanel({ options }: { options: TrainingOptions }) {
  const hasSpokenEnough = useLearner().preferences.spokenToday >= SPEAKING_PER_DAY;
  return (
    <div>
      <div className={styles.skills}>
        {OFFERED.map(({ skill, label, icon }) => {
          const isShut = skill === "speaking" && hasSpokenEnough;
          const isOn = !isShut && options.selected.has(skill);
          return (
            <button
              type="button"
              key={skill}
              className={styles.skill}
              aria-pressed={isOn}
              aria-disabled={isShut}
              onClick={() => (isShut ? showNotice(LIMIT) : options.toggle(skill))}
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
  const hasSpokenEnough = useLearner().preferences.spokenToday >= SPEAKING_PER_DAY;
  return skills.filter(
    (skill) => OFFERED.some((tile) => tile.skill === skill) && !(skill === "speaking" && hasSpokenEnough),
  );
}
