import "./page.css";

interface NameBarProps<Key extends string> {
  items: Readonly<Record<Key, string>>;
  current: Key;
  onChoose: (key: Key) => void;
  /** Read aloud for the whole bar. */
  label: string;
  /** They only filter what stands below. */
  flat?: boolean;
}

/** The sections of a page, by their names. */
export const NameBar = <Key extends string>({ items, current, onChoose, label, flat }: NameBarProps<Key>) => (
  <nav className={flat ? "subtabs named flat" : "subtabs named"} aria-label={label}>
    {(Object.keys(items) as Key[]).map((key) => (
      <button
        type="button"
        key={key}
        aria-current={key === current ? "page" : undefined}
        onClick={() => onChoose(key)}
      >
        <span>{items[key]}</span>
      </button>
    ))}
  </nav>
);
