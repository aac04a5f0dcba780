import type { ReactNode } from "react";

interface TourStepProps {
  /** Names the step in the list that starts the tour. */
  tourKey: string;
  title: string;
  description: string;
  /** Corners of the highlight, px. */
  targetRadius?: number;
  /** Room between the control and the edge of the highlight, px. */
  targetPadding?: number;
  /** One control. */
  children: ReactNode;
}

/** Marks a control that a guided tour explains; see `startGuidedTour`. */
export const TourStep = ({
  tourKey,
  title,
  description,
  targetRadius = 50,
  targetPadding = 6,
  children,
}: TourStepProps) => (
  <div
    className="level-theme"
    data-tour={tourKey}
    data-tour-title={title}
    data-tour-text={description}
    data-tour-radius={targetRadius}
    data-tour-padding={targetPadding}
  >
    {children}
  </div>
);
