import { useLayoutEffect, useRef, type ReactNode } from "react";
import { useWide } from "../../../controls/index.ts";
import type { Parameters } from "../../../journeys/pages.ts";
import { chooseRow } from "../classPages.ts";
import styles from "./ListRow.module.css";

interface ListRowProps {
  /** The address of the list. */
  here: Parameters;
  /** What a tap adds to it. */
  opens: Parameters;
  isChosen: boolean;
  className: string | undefined;
  /** Stands before the title. */
  face?: ReactNode;
  title: ReactNode;
  children: ReactNode;
}

/** A student or a lesson in a list: a tap anywhere in the row tells more. */
export function ListRow({ here, opens, isChosen, className, face, title, children }: ListRowProps) {
  const isWide = useWide();
  const row = useRef<HTMLLIElement>(null);
  // Its details make the list narrower and so higher, or somebody chose the row on another page: it would be out of
  // sight.
  useLayoutEffect(() => {
    if (isChosen) row.current!.scrollIntoView({ block: "nearest" });
  }, [isChosen]);
  return (
    <li ref={row} className={`${styles.row} ${className}`} data-chosen={isChosen}>
      {face}
      <button
        type="button"
        className={styles.opens}
        aria-pressed={isWide ? isChosen : undefined}
        onClick={() => chooseRow(here, opens, { isWide, isChosen })}
      >
        {title}
      </button>
      {children}
    </li>
  );
}
