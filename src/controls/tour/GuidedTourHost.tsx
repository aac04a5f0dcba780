import "./tour.css";
import { Dialog } from "@base-ui/react/dialog";
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import { flushSync } from "react-dom";
import { useBackStep } from "../../journeys/backStep.ts";
import { Button } from "../buttons/Button.tsx";
import { levelAttribute, useLevel } from "../look/LevelTheme.tsx";
import { useFocusBefore } from "../overlays/useFocusBefore.ts";
import { isInView, tours, type Tour } from "./tours.ts";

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
    const step = running.targets.findIndex(({ element }, at) => at > running.step && isInView(element));
    if (step > 0) setRunning({ ...running, step });
    else end();
  };
  return <Step {...running} next={next} end={end} />;
}

/** The button that lies there within what is lit. All of it is out of reach as long as the guide is open. */
function buttonAt(lit: Element, { clientX, clientY }: MouseEvent) {
  const buttons = [lit, ...lit.querySelectorAll("button")].filter((one) => one instanceof HTMLButtonElement);
  return buttons.find((button) => {
    const { left, right, top, bottom } = button.getBoundingClientRect();
    return clientX >= left && clientX <= right && clientY >= top && clientY <= bottom;
  });
}

/** Room between the words and the edge of the screen, px. */
const EDGE = 16;
/** Three lines of the words can be read, the others scrolled to. */
const LEAST_HEIGHT = "11em";

/** Above or below, px. */
const roomBeside = ({ top, bottom }: DOMRect) => Math.max(top, window.innerHeight - bottom);

function Step({ targets, step, next, end }: Running & { next: () => void; end: () => void }) {
  const target = targets[step]!;
  const level = useLevel();
  const focusBefore = useFocusBefore();
  const pressed = useRef<HTMLButtonElement>(undefined);
  const [words, setWords] = useState<HTMLElement | null>(null);
  const margin = target.padding + 14 + EDGE;
  const box = useBox(target.element, words, margin, end);
  useBackStep(true, end);
  const last = step + 1 === targets.length;
  // The words stand where there is more room.
  const below = box.top + box.height / 2 < window.innerHeight / 2;
  const gap = margin - EDGE;
  const top = below ? `${box.bottom + gap}px` : `${box.top - gap}px - 100%`;
  // Beside a tall control there is too little room: the words then lie over it.
  const position = {
    translate: `0 clamp(${EDGE}px, ${top}, ${window.innerHeight - EDGE}px - 100%)`,
    maxHeight: `max(${LEAST_HEIGHT}, ${roomBeside(box) - margin}px)`,
  };
  return (
    <Dialog.Root
      open
      onOpenChange={(open, { event }) => {
        if (open) return;
        // "Click here to add a new class": whoever does so means the control.
        const button = event instanceof MouseEvent ? buttonAt(target.element, event) : undefined;
        pressed.current = button;
        flushSync(end);
        // Once it has the focus: what it opens takes that over.
        if (button) setTimeout(() => button.click());
      }}
    >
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
          ref={setWords}
          className="tour"
          data-level={levelAttribute(level)}
          style={position}
          finalFocus={() => pressed.current ?? focusBefore()}
        >
          <Dialog.Title>{target.title}</Dialog.Title>
          <Dialog.Description key={step}>{target.text}</Dialog.Description>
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

/** As high as what one has to scroll to in the words, px. */
function hiddenLines(words: HTMLElement) {
  const { scrollHeight, clientHeight } = words.querySelector("p")!;
  return scrollHeight - clientHeight;
}

/**
 * Where the control is now: it is brought into view first, also when the phone is turned, with room for the words beside
 * it, and may come up with its sheet.
 */
function useBox(element: Element, words: HTMLElement | null, margin: number, onGone: () => void): DOMRect {
  const [box, setBox] = useState(() => element.getBoundingClientRect());
  const gone = useEffectEvent(onGone);
  useLayoutEffect(() => {
    const measure = () => {
      // Another page or tab has taken its place.
      if (!isInView(element)) gone();
      else setBox(element.getBoundingClientRect());
    };
    const show = () => {
      element.scrollIntoView({ block: "center" });
      const height = words ? words.offsetHeight + hiddenLines(words) : 0;
      if (roomBeside(element.getBoundingClientRect()) < height + margin)
        element.scrollIntoView({ block: "start" });
      measure();
    };
    show();
    const resizing = new ResizeObserver(measure);
    resizing.observe(element);
    window.addEventListener("resize", show);
    window.addEventListener("transitionend", measure);
    return () => {
      resizing.disconnect();
      window.removeEventListener("resize", show);
      window.removeEventListener("transitionend", measure);
    };
  }, [element, words, margin]);
  return box;
}
