import { useState } from "react";
import { Button, Icon, Sheet, topicIcon } from "../../controls/index.ts";
import { TOPICS } from "../../rules/people/preferences.ts";
import { categoryTitle } from "../../rules/texts/categories.ts";
import styles from "./TopicFilter.module.css";

interface TopicFilterProps {
  selected: readonly string[];
  onChange: (topics: readonly string[]) => void;
}

function labelOf(selected: readonly string[]) {
  if (selected.length === TOPICS.length) return "All topics";
  return selected.length === 1 ? categoryTitle(selected[0]!) : `${selected.length} topics`;
}

/** A few chosen topics show as their icons. */
const MOST_ICONS = 5;

/** Any number of topics; each tap shows in the list behind at once. */
export function TopicFilter({ selected, onChange }: TopicFilterProps) {
  const [isOpen, setIsOpen] = useState(false);
  const toggle = (topic: string) =>
    onChange(TOPICS.filter((other) => (other === topic) !== selected.includes(other)));
  const isAll = selected.length === TOPICS.length;
  return (
    <div className={styles.filter}>
      <button
        type="button"
        className={styles.button}
        data-narrowed={!isAll}
        aria-haspopup="dialog"
        aria-label={`Topics: ${labelOf(selected)}`}
        onClick={() => setIsOpen(true)}
      >
        <Icon name="funnel" size="small" filled />
        {selected.length > 0 && selected.length <= MOST_ICONS ? (
          selected.map((topic) => <Icon key={topic} name={topicIcon(topic)} size="small" filled />)
        ) : (
          <span className={styles.label}>{labelOf(selected)}</span>
        )}
      </button>
      {!isAll && selected.length > 0 && (
        <button type="button" className={styles.button} onClick={() => onChange(TOPICS)}>
          Show all
        </button>
      )}
      <Sheet
        open={isOpen}
        onClose={() => setIsOpen(false)}
        title="Topics"
        action={
          <Button kind="quiet" short onClick={() => onChange(isAll ? [] : TOPICS)}>
            {isAll ? "Clear all" : "Choose all"}
          </Button>
        }
      >
        {TOPICS.map((topic) => {
          const isOn = selected.includes(topic);
          return (
            <button
              type="button"
              key={topic}
              className={styles.topic}
              role="checkbox"
              aria-checked={isOn}
              onClick={() => toggle(topic)}
            >
              <Icon name={topicIcon(topic)} filled={isOn} />
              <span className={styles.label}>{categoryTitle(topic)}</span>
              {isOn && <Icon name="check" size="small" bold />}
            </button>
          );
        })}
      </Sheet>
    </div>
  );
}
