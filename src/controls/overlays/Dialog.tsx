import "./overlays.css";
import { Dialog as Base } from "@base-ui/react/dialog";
import type { ReactNode } from "react";
import { useBackStep } from "../../journeys/backStep.ts";
import { Icon, type IconName } from "../icons/Icon.tsx";
import { levelAttribute, useLevel, type Level } from "../look/LevelTheme.tsx";
import { AsItWas } from "./AsItWas.tsx";
import { useComingIn } from "./useComingIn.ts";

interface DialogProps {
  open: boolean;
  /** Runs on Escape, on the phone's back and, when dismissible, on a tap beside it. */
  onClose: () => void;
  /** Runs when it has faded out. */
  onClosed?: () => void;
  title: string;
  icon?: IconName;
  /** One sentence, two at most. */
  message?: ReactNode;
  /** Below the message: a field, a list. */
  children?: ReactNode;
  /** Two `Button short`: the safe choice first, `quiet`. */
  buttons?: ReactNode;
  /** A tap beside it closes it. */
  dismissible?: boolean;
  /** Another level's colours than those of the screen. */
  level?: Level;
  /** Where the focus goes afterwards, if not to what opened it. */
  finalFocus?: () => HTMLElement | false;
}

/** Asks one thing in the middle of the screen. To ask from a store or after an await, see `showAppDialog`. */
export function Dialog({
  open,
  onClose,
  onClosed,
  title,
  icon,
  message,
  children,
  buttons,
  dismissible = true,
  level,
  finalFocus,
}: DialogProps) {
  const here = useLevel();
  useBackStep(open, onClose);
  return (
    <Base.Root
      open={useComingIn(open)}
      disablePointerDismissal={!dismissible}
      onOpenChange={(next) => next || onClose()}
      onOpenChangeComplete={(next) => next || onClosed?.()}
    >
      <Base.Portal>
        <Base.Backdrop className="veil over" />
        <Base.Viewport className="dialog-place">
          <Base.Popup className="dialog" data-level={levelAttribute(level ?? here)} finalFocus={finalFocus}>
            <AsItWas open={open}>
              <Base.Title>
                {icon && <Icon name={icon} />}
                {title}
              </Base.Title>
              {message && <Base.Description className="message">{message}</Base.Description>}
              {children}
              {buttons ? (
                <div className="buttons">{buttons}</div>
              ) : (
                // Where there is no Escape key and no "beside": on a phone that reads the screen aloud.
                <Base.Close className="close-by-key">Close</Base.Close>
              )}
            </AsItWas>
          </Base.Popup>
        </Base.Viewport>
      </Base.Portal>
    </Base.Root>
  );
}
