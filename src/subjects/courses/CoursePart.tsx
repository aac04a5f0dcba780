/** What the pages of both courses are made of. */

import type { ReactNode } from "react";
import css from "./parts.module.css";

export interface CoursePartProps {
  /** Seconds until it appears. Nobody sees, reaches or hears it before. */
  at: number;
  children: ReactNode;
  /** Stands above the heading, which is read first all the same. */
  above?: boolean;
  className?: string | undefined;
}

export const CoursePart = ({ at, children, above, className }: CoursePartProps) => (
  <div
    className={[css.part, above && css.above, className].filter(Boolean).join(" ")}
    style={{ "--at": `${at}s` }}
  >
    {children}
  </div>
);
