import { createContext, use, type ReactNode } from "react";
import { HSK_LEVELS } from "../../rules/words/hskLevels.ts";

/** HSK levels 1 to 6; 7 stands for the band 7-9. Anything else is drawn in red, so that it is noticed. */
export type Level = number;

export const CurrentLevel = createContext<Level>(1);

/** The level whose colour and landscape hold at this place of the page. */
export const useLevel = () => use(CurrentLevel);

export function levelAttribute(level: Level): string {
  return HSK_LEVELS.some((known) => known === level) ? String(level) : "0";
}

/** Shows one part of a screen in the colour of another level. */
export function LevelTheme({ level, children }: { level: Level; children: ReactNode }) {
  return (
    <CurrentLevel value={level}>
      <div data-level={levelAttribute(level)} className="level-theme">
        {children}
      </div>
    </CurrentLevel>
  );
}
