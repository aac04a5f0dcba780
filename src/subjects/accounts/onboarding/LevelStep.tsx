import { observer } from "mobx-react-lite";
import { LevelFlag, LevelTheme, Scene, takeFocus } from "../../../controls/index.ts";
import { type OnboardingStepProps, Fault } from "./Fault.tsx";
import styles from "./OnboardingPage.module.css";

const LEVEL_GROUPS = [
  { name: "Beginner", levels: [1, 2, 3] },
  { name: "Intermediate", levels: [4, 5, 6] },
  { name: "Advanced", levels: [7] },
] as const;

export const LevelStep = observer(function LevelStep({ onboarding }: OnboardingStepProps) {
  return (
    <>
      <h1 ref={takeFocus}>Choose your Chinese level</h1>
      <div className={styles.levels}>
        {LEVEL_GROUPS.map(({ name, levels }) => (
          <fieldset key={name} className={styles.group}>
            <legend>{name}</legend>
            {levels.map((level) => (
              <LevelTheme key={level} level={level}>
                <button
                  type="button"
                  className={styles.level}
                  aria-pressed={onboarding.hskLevel === level}
                  onClick={() => onboarding.chooseLevel(level)}
                >
                  <Scene className={styles.scene} />
                  <LevelFlag />
                </button>
              </LevelTheme>
            ))}
          </fieldset>
        ))}
      </div>
      <Fault onboarding={onboarding} step="hskLevel" />
      <p className={styles.note}>
        Please choose your Chinese level from the options above. We use the HSK 3.0 (Hanyu Shuiping Kaoshi)
        system with levels from 1 to 9
      </p>
    </>
  );
});
