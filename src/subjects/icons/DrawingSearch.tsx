import { observer } from "mobx-react-lite";
import { Button, CountBadge, Field } from "../../controls/index.ts";
import type { IconTool } from "./iconTool.ts";
import { ToolWord } from "./ToolWord.tsx";
import styles from "./icons.module.css";

/** More than anybody looks through: another word finds it sooner. */
const MOST_DRAWINGS = 150;

/** Finds a drawing for the word that was chosen. */
export const DrawingSearch = observer(function DrawingSearch({ tool }: { tool: IconTool }) {
  const { selection, picked, matches, uses, drawingQuery, saving } = tool;
  return (
    <section className={styles.search} aria-label="Icons">
      {selection && <ToolWord tool={tool} word={selection.word} />}
      <Field
        type="search"
        label="Search icons"
        value={drawingQuery}
        onChange={tool.searchDrawings}
        begins={selection !== undefined}
      />
      {/* Always there: a button that comes would push the drawings from under the finger. */}
      <Button disabled={!picked} busy={saving} onClick={() => void tool.finish()}>
        Save
      </Button>
      {matches.length === 0 && (
        <p className={styles.nothing}>
          {drawingQuery ? (
            "No icons found for this query"
          ) : (
            <>
              Words that match your query
              <br />
              will be listed here
            </>
          )}
        </p>
      )}
      <div className={styles.drawings}>
        {matches.slice(0, MOST_DRAWINGS).map((drawing) => {
          const { key, name, svg } = drawing;
          return (
            <button
              key={key}
              type="button"
              aria-pressed={picked?.key === key}
              disabled={!selection || saving}
              onClick={() => tool.pick(drawing)}
            >
              <img src={`data:image/svg+xml,${encodeURIComponent(svg)}`} alt={name} />
              <span className={styles.uses}>
                <CountBadge count={uses.get(key) ?? 0} />
              </span>
            </button>
          );
        })}
      </div>
    </section>
  );
});
