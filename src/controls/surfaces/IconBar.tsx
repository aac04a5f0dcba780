import "./page.css";
import { Icon, type IconName } from "../icons/Icon.tsx";
import { CountBadge } from "../marks/CountBadge.tsx";
import { TourStep } from "../tour/TourStep.tsx";

interface BarItem<Key extends string> {
  key: Key;
  icon: IconName;
  label: string;
  count?: number;
  /** Makes it the step `tab-<key>` of a guided tour. */
  explained?: { readonly title: string; readonly description: string };
}

interface BarProps<Key extends string> {
  items: readonly BarItem<Key>[];
  current: Key;
  onChoose: (key: Key) => void;
  /** Read aloud for the whole bar. */
  label: string;
}

/** The five tabs of the app. */
export const TabBar = <Key extends string>(props: BarProps<Key>) => <IconBar kind="tabs" {...props} />;

/** The sections of a tab, at the top of its screen. */
export const SectionBar = <Key extends string>(props: BarProps<Key>) => <IconBar kind="subtabs" {...props} />;

function IconBar<Key extends string>({
  kind,
  items,
  current,
  onChoose,
  label,
}: BarProps<Key> & { kind: string }) {
  return (
    <nav className={kind} aria-label={label}>
      {items.map(({ key, icon, label: name, count = 0, explained }) => (
        <button
          type="button"
          key={key}
          aria-label={count > 0 ? `${name}, ${count}` : name}
          title={name}
          aria-current={key === current ? "page" : undefined}
          onClick={() => onChoose(key)}
        >
          {explained ? (
            <TourStep tourKey={`tab-${key}`} targetRadius={25} {...explained}>
              <Icon name={icon} filled={key === current} />
            </TourStep>
          ) : (
            <Icon name={icon} filled={key === current} />
          )}
          <CountBadge count={count} />
        </button>
      ))}
    </nav>
  );
}
