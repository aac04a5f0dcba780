import "./page.css";
import type { ReactNode } from "react";
import { RoundButton } from "../buttons/RoundButton.tsx";
import { Icon, type IconName } from "../icons/Icon.tsx";
import { CountBadge } from "../marks/marks.tsx";
import { Bar } from "../progress/progress.tsx";
import { TourStep } from "../tour/TourStep.tsx";
import { Horizon, Scene } from "../pictures/landscape.tsx";

interface PageProps {
  children: ReactNode;
  /** In the middle of the head. Long titles wrap. */
  title?: ReactNode;
  /** A `NameBar` that stands in place of the title; the title is then only read aloud. */
  names?: ReactNode;
  /** What the page is called for those who hear it, where no title stands in its head. */
  heading?: string;
  /** Shows the round button at the top left. */
  onBack?: () => void;
  /** "close" for pages that lie over others, such as the reader. */
  backIcon?: "back" | "close";
  /** Makes the button the step "back" of a guided tour. */
  backExplained?: string;
  /** Round buttons at the top right. */
  actions?: ReactNode;
  /** The head stays in view while people scroll: for long pages without a title. */
  headStays?: boolean;
  /** The level's landscape: high on top, or faint at the foot. */
  landscape?: "top" | "foot" | "none";
  /** The fixed controls at the foot: a `Dock`. */
  dock?: ReactNode;
  className?: string;
}

/** The frame of a screen. */
export function Page({
  children,
  title,
  names,
  heading,
  onBack,
  backIcon = "back",
  backExplained = "",
  actions,
  headStays = false,
  landscape = "none",
  dock,
  className = "",
}: PageProps) {
  return (
    <>
      <main className={`screen ${landscape === "foot" ? "footed" : ""} ${className}`}>
        {heading && <h1 className="unseen">{heading}</h1>}
        {landscape === "top" && <Scene />}
        {landscape === "foot" && <Horizon />}
        {(title || onBack || actions) && (
          <header className={headStays ? "page-head stays" : "page-head"}>
            <div>
              {onBack && (
                <TourStep tourKey="back" title="Back" description={backExplained}>
                  <RoundButton
                    icon={backIcon === "close" ? "x" : "arrow-left"}
                    label={backIcon === "close" ? "Close" : "Back"}
                    onClick={onBack}
                  />
                </TourStep>
              )}
            </div>
            {names}
            {title ? <h1 className={names ? "unseen" : undefined}>{title}</h1> : <span />}
            <div>{actions}</div>
          </header>
        )}
        {children}
      </main>
      {dock}
    </>
  );
}

/** The head of what goes on page by page: the way out, and how far one is (0 to 1). */
export const ProgressHead = ({
  done,
  label,
  onClose,
}: {
  done: number;
  label: string;
  onClose: () => void;
}) => (
  <header className="progress-head">
    <RoundButton icon="x" label="Close" onClick={onClose} />
    <Bar done={done} label={label} />
  </header>
);

interface DockProps {
  left?: DockButton;
  right?: DockButton;
  /** Over a landscape at the foot: the page fades out behind the controls, and the landscape stays. */
  fade?: "low" | "high";
  children?: ReactNode;
}

/** Fixed at the foot of the screen. `left` and `right` are round buttons; the tabs or a wide button lie between. */
export function Dock({ left, right, fade, children }: DockProps) {
  return (
    <div className={fade ? `dock fade ${fade}` : "dock"}>
      {left && <RoundButton {...left} className="left" />}
      {right && <RoundButton {...right} className="end" />}
      {children}
    </div>
  );
}

interface DockButton {
  icon: IconName;
  label: string;
  onClick: () => void;
  count?: number;
  pressed?: boolean;
}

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

/** A figure beside the sections of a tab. `tone` colours the icon. */
export function FigurePill({
  icon,
  tone,
  value,
  label,
  onClick,
}: {
  icon: IconName;
  tone: "flame" | "rescue" | "cold" | "words";
  value: ReactNode;
  label: string;
  onClick?: () => void;
}) {
  const content = (
    <>
      <Icon name={icon} filled className={tone} />
      {value}
    </>
  );
  return onClick ? (
    <button type="button" className="pill" aria-label={label} onClick={onClick}>
      {content}
    </button>
  ) : (
    <span className="pill" role="img" aria-label={label}>
      {content}
    </span>
  );
}
