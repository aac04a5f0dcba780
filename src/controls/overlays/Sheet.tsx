import "./overlays.css";
import { Drawer } from "@base-ui/react/drawer";
import { useRef, useState, type ReactNode } from "react";
import { useBackStep } from "../../journeys/backStep.ts";
import { levelAttribute, useLevel } from "../look/LevelTheme.tsx";
import { AsItWas } from "./AsItWas.tsx";
import { useComingIn } from "./useComingIn.ts";
import { backTo } from "./useFocusBefore.ts";

interface SheetProps {
  open: boolean;
  /** Runs when it is dragged down, on a tap beside it, on Escape and on the phone's back. */
  onClose: () => void;
  /** Head of the sheet, and its name for screen readers. */
  title: string;
  /** Keeps the title for screen readers only. */
  titleHidden?: boolean;
  /** Stands beside the title. */
  action?: ReactNode;
  /** Heights at which it rests while dragged, as shares of the screen, lowest first: [0.5, 1]. */
  stops?: readonly number[];
  /** Colours the handle after an answer. */
  answer?: "right" | "wrong";
  /** The page behind stays in use, as under the answer of an exercise. */
  openBehind?: boolean;
  /** On wide screens it comes at the right, beside the text that it is about. */
  beside?: boolean;
  /** false: only `onClose` called by your own button closes it. */
  dismissible?: boolean;
  /** Stays in view below the content: the sheet's one action. */
  foot?: ReactNode;
  /** Drawn anew each time it opens: what belongs to one try is state of a component in here, and not around the sheet. */
  children: ReactNode;
}

/** Comes up from the foot of the screen and follows the finger. */
export function Sheet({
  open,
  onClose,
  title,
  titleHidden,
  action,
  stops,
  answer,
  openBehind = false,
  beside = false,
  dismissible = true,
  foot,
  children,
}: SheetProps) {
  const level = useLevel();
  const footer = useRef<HTMLDivElement>(null);
  const before = useRef<Element>(null);
  const [stop, setStop] = useState<Drawer.Root.SnapPoint | null>(stops?.[0] ?? null);
  useBackStep(open && dismissible && !openBehind, onClose);
  const snapping = stops
    ? { snapPoints: [...stops], snapPoint: stop, onSnapPointChange: setStop, snapToSequentialPoints: true }
    : {};
  return (
    <Drawer.Root
      open={useComingIn(open)}
      modal={!openBehind}
      disablePointerDismissal={!dismissible || openBehind}
      onOpenChange={(next, details) => {
        if (next) return;
        if (dismissible) onClose();
        else details.cancel();
      }}
      onOpenChangeComplete={(isOpen) => {
        if (!isOpen) setStop(stops?.[0] ?? null);
      }}
      {...snapping}
    >
      <Drawer.Portal>
        {!openBehind && <Drawer.Backdrop className={stops ? "veil half" : "veil"} />}
        <Drawer.VirtualKeyboardProvider>
          <Drawer.Viewport
            className={["sheet-place", openBehind && "open-behind", beside && "beside"]
              .filter(Boolean)
              .join(" ")}
          >
            <Drawer.Popup
              className={["sheet", answer, stops && "tall", !dismissible && !openBehind && "firm"]
                .filter(Boolean)
                .join(" ")}
              data-level={levelAttribute(level)}
              // The one way on, where it is open at once; otherwise the first control.
              initialFocus={() => {
                before.current = document.activeElement;
                return (
                  footer.current?.querySelector<HTMLElement>(":scope > .btn:enabled:not(.quiet)") ?? true
                );
              }}
              finalFocus={() => backTo(before.current)}
            >
              <AsItWas open={open}>
                <div className={titleHidden ? "unseen" : "sheet-head"}>
                  <Drawer.Title>{title}</Drawer.Title>
                  {action}
                </div>
                <Drawer.Content className="sheet-body">{children}</Drawer.Content>
                {foot && (
                  <div ref={footer} className="sheet-foot">
                    {foot}
                  </div>
                )}
                {/* For those who can neither drag it down nor tap beside it. */}
                {dismissible && <Drawer.Close className="close-by-key">Close</Drawer.Close>}
              </AsItWas>
            </Drawer.Popup>
          </Drawer.Viewport>
        </Drawer.VirtualKeyboardProvider>
      </Drawer.Portal>
    </Drawer.Root>
  );
}
