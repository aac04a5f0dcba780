import { observer } from "mobx-react-lite";
import type { TrainingSkill } from "../../../content/codes.ts";
import { CheckRow, Icon, showNotice, type IconName } from "../../../controls/index.ts";
import { useLearner } from "../../../data/learner.ts";
import { SPEAKING_PER_DAY } from "../engine/chooseKinds.ts";
import { showMicrophoneAccessDialog } from "../speaking/microphone.ts";
import { speech } from "../speaking/speech.ts";
import type { TrainingOptions } from "./trainingOptions.ts";
import styles from "./SkillsPanel.module.css";

const TILES: readonly { skill: TrainingSkill; label: string; icon: IconName }[] = [
  { skill: "reading", label: "Reading", icon: "book-open" },
  { skill: "listening", label: "Listening", icon: "headphones" },
  { skill: "writing", label: "Writing", icon: "pencil-line" },
  { skill: "speaking", label: "Speaking", icon: "microphone" },
];

const LIMIT = "You’ve reached today’s speaking limit. It will reset at midnight for more practice tomorrow";

/** Tells why there is no speaking now; undefined when there is. Nobody can mend a missing recogniser. */
function useSpeakingObstacle(): "missing" | (() => void) | undefined {
  const learner = useLearner();
  const { state, pausedUntil } = learner.use(speech);
  if (state === "missing") return "missing";
  if (learner.preferences.spokenToday >= SPEAKING_PER_DAY) return () => showNotice(LIMIT);
  if (state === "refused") return () => void showMicrophoneAccessDialog();
  if (learner.surroundings.now() < pausedUntil)
    return () => showNotice("You skipped speaking for an hour. It comes back by itself");
  return undefined;
}

/** The skills to practise, and whether pinyin is asked. */
export const SkillsPanel = observer(function SkillsPanel({ options }: { options: TrainingOptions }) {
  const obstacle = useSpeakingObstacle();
  return (
    <div>
      <div className={styles.skills}>
        {TILES.map(({ skill, label, icon }) => {
          const explain = skill === "speaking" ? obstacle : undefined;
          if (explain === "missing") return null;
          const isOn = !explain && options.selected.has(skill);
          return (
            <button
              type="button"
              key={skill}
              className={styles.skill}
              aria-pressed={isOn}
              aria-disabled={explain !== undefined}
              onClick={explain ?? (() => options.toggle(skill))}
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
  const obstacle = useSpeakingObstacle();
  return obstacle ? skills.filter((skill) => skill !== "speaking") : skills;
}
