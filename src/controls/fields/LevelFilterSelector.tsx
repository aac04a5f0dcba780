import "./select.css";
import { Select as Base } from "@base-ui/react/select";
import type { ReactNode } from "react";
import { Icon } from "../icons/Icon.tsx";
import { useOpenList } from "../overlays/useOpenList.ts";
import { CHOSEN, SelectList } from "./Select.tsx";

interface LevelFilterSelectorProps {
  /** Names the closed button: "HSK", "Ticket state". */
  label: string;
  /** A view for each entry, in order. */
  entries: readonly ReactNode[];
  /** One flag for each entry. */
  selection: readonly boolean[];
  /** Runs at every tick with the whole selection. */
  onChange: (selection: boolean[]) => void;
  /** Taking the last tick away ticks all. */
  keepsOne?: boolean;
  /** Shows the ticked entries, such as word levels, instead of the label. */
  showsEntries?: boolean;
}

/** Filters a list: a drop-down with a box to tick for each entry, open until the person is done. */
export function LevelFilterSelector(props: LevelFilterSelectorProps) {
  const { label, entries, selection, onChange, keepsOne, showsEntries } = props;
  const ticked = entries.flatMap((_, index) => (selection[index] ? [index] : []));
  const tick = (indexes: readonly number[]) => {
    const all = indexes.length === 0 && keepsOne;
    onChange(entries.map((_, index) => all || indexes.includes(index)));
  };
  const list = useOpenList();
  return (
    <Base.Root
      {...list}
      multiple
      value={ticked}
      onValueChange={(indexes, { reason }) => reason === CHOSEN && tick(indexes)}
    >
      <Base.Trigger
        className="pick"
        data-narrowed={ticked.length < entries.length}
        aria-label={`${label}, ${ticked.length} of ${entries.length} chosen`}
      >
        {/* Round signs alone don't say that they filter. */}
        {showsEntries && <Icon name="funnel" size="small" filled />}
        {showsEntries && ticked.length > 0 ? (
          <span className="stages">
            {ticked.map((index) => (
              <span key={index}>{entries[index]}</span>
            ))}
          </span>
        ) : (
          // No number beside "HSK": it would read as a level.
          <span className="chosen">{ticked.length === 1 ? entries[ticked[0]!] : label}</span>
        )}
        <Icon name="caret-down" bold />
      </Base.Trigger>
      <SelectList>
        {entries.map((entry, index) => (
          <Base.Item key={index} value={index} className="list-item">
            <span className="check">
              <Base.ItemIndicator>
                <Icon name="check" bold />
              </Base.ItemIndicator>
            </span>
            <Base.ItemText className="grow">{entry}</Base.ItemText>
          </Base.Item>
        ))}
      </SelectList>
    </Base.Root>
  );
}
