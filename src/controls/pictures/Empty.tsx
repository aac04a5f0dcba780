import type { ReactNode } from "react";
import { Bear, type BearPose } from "./Bear.tsx";

interface EmptyProps {
  title: ReactNode;
  /** What to do next. */
  text?: ReactNode;
  bear?: BearPose;
  /** It is all there is on its page: the title is the main heading. */
  alone?: boolean;
  /** Usually a button. */
  children?: ReactNode;
}

/** Where a list or a result would be and there is none. */
export function Empty({ title, text, bear = "asleep", alone, children }: EmptyProps) {
  const Title = alone ? "h1" : "h2";
  return (
    <section className="empty">
      <Bear pose={bear} />
      <Title>{title}</Title>
      {text && <p>{text}</p>}
      {children}
    </section>
  );
}
