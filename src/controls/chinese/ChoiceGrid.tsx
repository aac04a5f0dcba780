import "./chinese.css";
import { useArrowKeys } from "../surfaces/focus.ts";
import { MeaningText } from "./MeaningText.tsx";
import { Tile, type AnswerState } from "./Tile.tsx";

interface ChoiceGridProps {
  /** What the options are: decides how their texts are shown. Characters come in the learner's script. */
  kind: "characters" | "pinyin" | "english";
  options: readonly string[];
  columns?: number;
  /** Places of the chosen options, in the order of choosing. */
  selected: readonly number[];
  /** Once answered: the places that are right. Before that nothing is given away. */
  correct?: ReadonlySet<number>;
  /** As many are chosen as there are places to fill: only chosen ones can still be tapped, to take them back. */
  full?: boolean;
  locked?: boolean;
  /** Goes on after the answer, when a tap only says the option. */
  onTap: (index: number) => void;
}

/** The options of a choice exercise, three rows of them. */
export function ChoiceGrid({
  kind,
  options,
  columns = 3,
  selected,
  correct,
  full,
  locked,
  onTap,
}: ChoiceGridProps) {
  const keys = useArrowKeys<HTMLDivElement>();
  const stateOf = (index: number): AnswerState => {
    const chosen = selected.includes(index);
    if (correct) return correct.has(index) ? "right" : chosen ? "wrong" : "off";
    return chosen ? "on" : full ? "off" : "rest";
  };
  return (
    <div
      className="choices"
      data-kind={kind}
      style={{ "--columns": columns, "--rows": Math.ceil(options.length / columns) }}
      {...keys}
    >
      {options.map((option, index) => {
        const open = !locked && (correct !== undefined || !full || selected.includes(index));
        return (
          <Tile
            key={index}
            chinese={kind === "characters"}
            markInCorner
            state={stateOf(index)}
            onClick={open ? () => onTap(index) : undefined}
          >
            {kind === "english" ? <MeaningText text={option} /> : option}
          </Tile>
        );
      })}
    </div>
  );
}
