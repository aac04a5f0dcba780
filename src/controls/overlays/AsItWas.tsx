import { memo, type ReactNode } from "react";

interface AsItWasProps {
  open: boolean;
  children: ReactNode;
}

/** What closes keeps its content until it is out of sight: most screens have nothing left to show in it by then. */
export const AsItWas = memo(
  ({ children }: AsItWasProps) => children,
  (_, { open }) => !open,
);
