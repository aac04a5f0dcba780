import "./tour.css";
import { Dialog } from "@base-ui/react/dialog";
import { useEffect, useLayoutEffect, useState } from "react";
import { useBackStep } from "../../journeys/backStep.ts";
import { Button } from "../buttons/Button.tsx";
import { levelAttribute, useLevel } from "../look/LevelTheme.tsx";
import { useFocusBefore } from "../overlays/useFocusBefore.ts";
import { tours, type Tour } from "./tours.ts";

interface Running extends Tour {
  readonly step: number;
}

/** Where tours appear. Part of `Look`. */
export function GuidedTourHost() {
  const [running, setRunning] = useState<Running>();
  useEffect(() => tours.serve((tour) => setRunning({ ...tour, step: 0 })), []);
  if (!running) return null;
  const end = () => {
    setRunning(undefined);
    running.ended();
  };
  const next = () => {
    if (running.step + 1 < running.targets.length) setRunning({ ...running, step: running.step + 1 });
    else end();
  };
  return <Step {...running} next={next} end={end} />;
}

function Step({ targets, step, next, end }: Running & { next: () => void; end: () => void }) {
  const target = targets[step]!;
  const level = useLevel();
  const focusBefore = useFocusBefore();
  const box = useBox(target.element);
  useBackStep(true, end);
  const last = step + 1 === targets.length;
  // The words stand where there is more room.
  const below = box.top + box.height / 2 < window.innerHeight / 2;
  const gap = target.padding + 14;
  const place = below ? { top: box.bottom + gap } : { bottom: window.innerHeight - box.top + gap };
  return (
    <Dialog.Root open onOpenChange={(open) => open || end()}>
      <Dialog.Portal>
        <div
          className="spotlight"
          style={{
            top: box.top - target.padding,
            left: box.left - target.padding,
            width: box.width + 2 * target.padding,
            height: box.height + 2 * target.padding,
            borderRadius: target.radius,
          }}
        />
        <Dialog.Popup
          className="tour"
          data-level={levelAttribute(level)}
          style={place}
          finalFocus={focusBefore}
        >
          <Dialog.Title>{target.title}</Dialog.Title>
          <Dialog.Description>{target.text}</Dialog.Description>
          <div className="line">
            <span className="small dim grow">{targets.length > 1 && `${step + 1} / ${targets.length}`}</span>
            {!last && (
              <Button kind="plain" onClick={end}>
                Skip
              </Button>
            )}
            <Button short onClick={next}>
              {last ? "Ok" : "Next"}
            </Button>
          </div>
        </Dialog.Popup>
      </Dialog.Portal>
    </Dialog.Root>
  );
}

/** Where the control is now: it is brought into view first, and may move when the phone is turned. */
function useBox(element: Element): DOMRect {
  const [box, setBox] = useState(() => element.getBoundingClientRect());
  useLayoutEffect(() => {
    element.scrollIntoView({ block: "center" });
    const measure = () => setBox(element.getBoundingClientRect());
    measure();
    window.addEventListener("resize", measure);
    return () => window.removeEventListener("resize", measure);
  }, [element]);
  return box;
}
