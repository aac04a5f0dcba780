import "./page.css";
import type { ReactNode } from "react";

/** Two parts of a page: side by side on a wide screen, otherwise one below the other. The page grows with them. */
export const Columns = ({ children: [first, second] }: { children: readonly [ReactNode, ReactNode] }) => (
  <div className="columns">
    <div>{first}</div>
    <div>{second}</div>
  </div>
);
