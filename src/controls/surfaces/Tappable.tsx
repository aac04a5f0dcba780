import type { ReactNode } from "react";

interface TappableProps {
  className: string;
  /** Makes it a button. */
  onClick?: () => void;
  /** What it is when it leads nowhere. */
  otherwise: "div" | "section" | "label";
  children: ReactNode;
}

/** A part of the page that is a button or not. */
export const Tappable = ({ className, onClick, otherwise: Plain, children }: TappableProps) =>
  onClick ? (
    <button type="button" className={className} onClick={onClick}>
      {children}
    </button>
  ) : (
    <Plain className={className}>{children}</Plain>
  );
