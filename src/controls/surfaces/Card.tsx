import "./surfaces.css";
import type { ReactNode } from "react";
import { Tappable } from "./Tappable.tsx";

interface CardProps {
  children: ReactNode;
  /** Makes the whole card a button. */
  onClick?: () => void;
  /** Holds `Row`s: less room above and below. */
  rows?: boolean;
  className?: string;
}

export function Card({ children, onClick, rows, className = "" }: CardProps) {
  const classes = ["card", rows && "rows", className].filter(Boolean).join(" ");
  return (
    <Tappable className={classes} onClick={onClick} otherwise="section">
      {children}
    </Tappable>
  );
}
