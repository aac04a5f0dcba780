import type { ReactNode } from "react";
import { Bear, type BearPose } from "./Bear.tsx";

interface EmptyProps {
  title: string;
  /** What to do next. */
  text?: ReactNode;
  bear?: BearPose;
  /** Usually a button. */
  children?: ReactNode;
}

/** Where a list or a result would be and there is none. */
export function Empty({ title, text, bear = "asleep", children }: EmptyProps) {
  return (
    <section className="empty">
      <Bear pose={bear} />
      <h2>{title}</h2>
      {text && <p>{text}</p>}
      {children}
    </section>
  );
}
