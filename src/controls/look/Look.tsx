import "./tokens.css";
import "./ground.css";
import { lazy, Suspense, useEffect, useLayoutEffect, type ReactNode } from "react";
import { fetchCodeSurely } from "../../learner/fetchCode.ts";
import { pause } from "../../rules/time.ts";
import { ChineseWritingContext, type ChineseWriting } from "../chinese/chineseWriting.ts";
import { loadChineseFont } from "./fonts.ts";
import { CurrentLevel, levelAttribute, type Level } from "./LevelTheme.tsx";
import { colourSystemBars } from "./systemBars.ts";

/** The first screen goes before dialogs that nobody has asked for. */
const AFTER_FIRST_SCREEN = 1_000;

const Hosts = lazy(async () => {
  await pause(AFTER_FIRST_SCREEN);
  const { Hosts: Shown } = await fetchCodeSurely(() => import("./Hosts.tsx"));
  return { default: Shown };
});

export type Theme = "system" | "light" | "dark";

interface LookProps {
  level: Level;
  /** "system" follows the phone. */
  theme: Theme;
  /** Of the learner; before the sign-in nobody reads Chinese. */
  writing?: ChineseWriting;
  children: ReactNode;
}

const KAITI: ChineseWriting = { font: "kaiti" };

/**
 * Around the whole app: level, theme and Chinese font of the learner, set on <html> so that sheets and dialogs
 * have them too, and the places where dialogs and notices appear.
 */
export function Look({ level, theme, writing: chosen, children }: LookProps) {
  const writing = chosen ?? KAITI;
  const chinese = chosen !== undefined;
  useLayoutEffect(() => {
    const page = document.documentElement;
    page.dataset.level = levelAttribute(level);
    page.dataset.font = writing.font;
    page.toggleAttribute("data-script-comes", writing.isComing === true);
    if (theme === "system") delete page.dataset.theme;
    else page.dataset.theme = theme;
  }, [level, theme, writing.font, writing.isComing]);
  useEffect(colourSystemBars, [level, theme]);
  useEffect(() => {
    if (chinese) loadChineseFont();
  }, [chinese]);
  return (
    <CurrentLevel value={level}>
      <ChineseWritingContext value={writing}>
        {children}
        <Suspense>
          <Hosts />
        </Suspense>
      </ChineseWritingContext>
    </CurrentLevel>
  );
}
