import "react";

declare module "react" {
  /** Lets a component hand values to its style sheet: style={{ "--done": "40%" }}. */
  interface CSSProperties {
    [variable: `--${string}`]: string | number | undefined;
  }
}
