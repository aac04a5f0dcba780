import "./people.css";
import { levelPalette } from "../../content/levels.ts";
import { useLevel, type Level } from "../look/LevelTheme.tsx";
import { LevelFlag } from "../marks/marks.tsx";
import { Bear } from "../pictures/Bear.tsx";

/** The bear in the colours of the learner's level, with the pennant of another one below. HSK 7-9 has none. */
export function LevelAvatar({ chipLevel }: { chipLevel: Level }) {
  const { avatarFill, avatarRing } = levelPalette(useLevel());
  return (
    <span className="level-avatar" style={{ background: avatarFill, borderColor: avatarRing }}>
      <Bear pose="waving" height={42} />
      {chipLevel < 7 && <LevelFlag level={chipLevel} />}
    </span>
  );
}
