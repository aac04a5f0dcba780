import { createContext, use, useEffect, useLayoutEffect, type ReactNode } from "react";
import { loadFurtherFonts } from "./fonts.ts";

/** HSK levels 1 to 6; 7 stands for the band 7-9. Anything else is drawn in red, so that it is noticed. */
export type Level = number;
export type Theme = "system" | "light" | "dark";

const CurrentLevel = createContext<Level>(1);

/** The level whose colour and landscape hold at this place of the page. */
export const useLevel = () => use(CurrentLevel);

export function levelAttribute(level: Level): string {
  return Number.isInteger(level) && level >= 1 && level <= 7 ? String(level) : "0";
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

interface LookProps {
  level: Level;
  /** "system" follows the phone. */
  theme: Theme;
  children: ReactNode;
}

/** Around the whole app: the learner's level and theme, set on <html> so that sheets and dialogs have them too. */
export function Look({ level, theme, children }: LookProps) {
  useLayoutEffect(() => {
    const page = document.documentElement;
    page.dataset.level = levelAttribute(level);
    if (theme === "system") delete page.dataset.theme;
    else page.dataset.theme = theme;
  }, [level, theme]);
  useEffect(loadFurtherFonts, []);
  return <CurrentLevel value={level}>{children}</CurrentLevel>;
}
