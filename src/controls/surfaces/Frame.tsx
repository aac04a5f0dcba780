import "./page.css";
// Lists that look like a card have only its class.
import "./surfaces.css";
import type { ReactNode } from "react";
import { RoundButton } from "../buttons/RoundButton.tsx";
import { Horizon, Scene } from "../pictures/Landscape.tsx";
import { TourStep } from "../tour/TourStep.tsx";

interface FrameProps {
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
  /** The head stays in view while people scroll: for long pages. */
  headStays?: boolean;
  /** The level's landscape: high on top, or faint at the foot. */
  landscape?: "top" | "foot" | "none";
  /** The fixed controls at the foot: a `Dock`. */
  dock?: ReactNode;
  className?: string;
}

/** The frame of a screen. */
export function Frame({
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
}: FrameProps) {
  return (
    <>
      <div className={`screen ${landscape === "foot" ? "footed" : ""} ${className}`}>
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
      </div>
      {dock}
    </>
  );
}
