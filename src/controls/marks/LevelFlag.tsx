import "./marks.css";
import { levelName } from "../../rules/words/hskLevels.ts";
import { levelAttribute, useLevel, type Level } from "../look/LevelTheme.tsx";

/** The pennant "HSK 3", in the colour of that level. */
export function LevelFlag({ level, big = false }: { level?: Level; big?: boolean }) {
  const here = useLevel();
  const ownLevel = level ?? here;
  return (
    <span className={big ? "flag big" : "flag"} data-level={levelAttribute(ownLevel)}>
      {levelName(ownLevel)}
    </span>
  );
}
