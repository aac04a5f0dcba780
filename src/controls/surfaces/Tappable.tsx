import type { ReactNode } from "react";

interface TappableProps {
  className: string;
  /** Makes it a link. */
  href?: string;
  /** Makes it a button, or runs before the link is followed. */
  onClick?: () => void;
  /** What it is when it leads nowhere. */
  otherwise?: "div" | "section" | "label";
  children: ReactNode;
}

/** A part of the page that is a link, a button or neither. */
export function Tappable({ className, href, onClick, otherwise: Plain = "div", children }: TappableProps) {
  if (href !== undefined) {
    return (
      <a className={className} href={href} onClick={onClick}>
        {children}
      </a>
    );
  }
  if (!onClick) return <Plain className={className}>{children}</Plain>;
  return (
    <button type="button" className={className} onClick={onClick}>
      {children}
    </button>
  );
}
