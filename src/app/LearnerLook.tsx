import { observer } from "mobx-react-lite";
import { useEffect, type ReactNode } from "react";
import { Look, type Theme } from "../controls/index.ts";
import { useLearner } from "../learner/learner.ts";
import { writingStore } from "../learner/words/writingStore.ts";
import type { DarkMode } from "../rules/records/codes.ts";

const THEMES: Readonly<Record<DarkMode, Theme>> = { system: "system", on: "dark", off: "light" };

/** The app as this learner sees it: the colour of their level, dark or light, and their Chinese script and font. */
export const LearnerLook = observer(function LearnerLook({ children }: { children: ReactNode }) {
  const learner = useLearner();
  const { hskLevel, value } = learner.settings;
  const theme = THEMES[value.darkMode];
  useEffect(() => {
    // For the first picture of the next visit, which index.html shows before any code runs.
    const look = { level: String(hskLevel), ...(theme !== "system" && { theme }) };
    localStorage.look = JSON.stringify(look);
    // Anyone who comes after a sign-out begins with the phone's own look.
    return () => localStorage.removeItem("look");
  }, [hskLevel, theme]);
  return (
    <Look level={hskLevel} theme={theme} writing={learner.use(writingStore).value}>
      {children}
    </Look>
  );
});
