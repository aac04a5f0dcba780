import "./fields.css";
import { Switch as Base } from "@base-ui/react/switch";

interface SwitchProps {
  on: boolean;
  onChange: (on: boolean) => void;
  /** Read aloud. */
  label: string;
  disabled?: boolean;
}

export function Switch({ on, onChange, label, disabled }: SwitchProps) {
  return (
    <Base.Root
      nativeButton
      render={<button type="button" aria-label={label} />}
      className="switch"
      checked={on}
      onCheckedChange={onChange}
      disabled={disabled}
    />
  );
}
