import "./surfaces.css";
import type { ReactNode } from "react";

interface BubbleProps {
  mine?: boolean;
  className?: string;
  children: ReactNode;
}

/** A line of a conversation; `mine` stands at the right, in the level's pale colour. */
export const Bubble = ({ mine = false, className = "", children }: BubbleProps) => (
  <div className={`bubble ${mine ? "me" : ""} ${className}`}>{children}</div>
);
