import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { Icon, type IconName } from "../../controls/index.ts";
import { useLearner } from "../../learner/learner.ts";
import { levelName } from "../../rules/words/hskLevels.ts";
import type { ReadingStyle } from "./readingStyle.ts";
import styles from "./DisplayOptions.module.css";

/** Colours, pinyin, translation and size of a text: each tile changes it at once. */
export const StyleTiles = observer(function StyleTiles({ style }: { style: ReadingStyle }) {
  const { hskLevel } = useLearner().settings;
  return (
    <>
      <StyleTile label="HSK coloring" quick isOn={style.colouring !== 0} onClick={style.nextColouring}>
        {/* Above the band 7-9 there is nothing. */}
        {style.colouring === 1 ? levelName(hskLevel) + (hskLevel < 7 ? "+" : "") : "All"}
      </StyleTile>
      <StyleTile label="Word pinyin" icon="text-t" isOn={style.showsPinyin} onClick={style.togglePinyin} />
      <StyleTile
        label="Sentence translation"
        icon="translate"
        isOn={style.showsTranslation}
        onClick={style.toggleTranslation}
      />
      <StyleTile label="Text size" icon="text-aa" isOn={style.largeText} onClick={style.toggleTextSize} />
    </>
  );
});

/** Rows of tiles in a sheet of options. */
export const Tiles = ({ children }: { children: ReactNode }) => (
  <div className={styles.tiles}>{children}</div>
);

interface TileProps {
  label: string;
  icon?: IconName;
  isOn?: boolean;
  onClick: () => void;
  /** It has more than two values: people tap on until theirs comes. */
  quick?: boolean;
  children?: ReactNode;
}

export const StyleTile = ({ label, icon, isOn, onClick, quick, children }: TileProps) => (
  <button
    type="button"
    className={styles.tile}
    aria-pressed={isOn}
    data-quick={quick || undefined}
    onClick={onClick}
  >
    <span className={styles.face}>{icon ? <Icon name={icon} /> : children}</span>
    {label}
  </button>
);
