import "./select.css";
import { Checkbox } from "@base-ui/react/checkbox";
import type { ReactNode } from "react";
import { Icon } from "../icons/Icon.tsx";

interface CheckRowProps {
  ticked: boolean;
  onToggle: (ticked: boolean) => void;
  children: ReactNode;
}

/** A box to tick; a tap anywhere on its line counts. */
export const CheckRow = ({ ticked, onToggle, children }: CheckRowProps) => (
  <label className="check-row">
    <Checkbox.Root className="check" checked={ticked} onCheckedChange={onToggle}>
      <Checkbox.Indicator>
        <Icon name="check" bold />
      </Checkbox.Indicator>
    </Checkbox.Root>
    <span className="grow">{children}</span>
  </label>
);
