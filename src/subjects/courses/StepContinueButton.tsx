import { createContext, use, type ReactNode } from "react";
import { Button, Dock, Icon, type ButtonProps } from "../../controls/index.ts";
import { CoursePart } from "./CoursePart.tsx";
import css from "./parts.module.css";

/** Turns to the next page; the last one closes the course. */
export const GoOnContext = createContext(() => {});

interface StepContinueButtonProps extends Omit<ButtonProps, "children"> {
  at: number;
  children?: ReactNode;
  /** False until the learner has listened: the page then says what the button waits for. */
  isHeard?: boolean;
  /** There is more than one sound to hear. */
  several?: boolean;
}

/** The one button of a page. Disabled until the page's step is done. */
export function StepContinueButton({
  at,
  children = "Continue",
  onClick,
  isHeard,
  several = false,
  ...button
}: StepContinueButtonProps) {
  const goOn = use(GoOnContext);
  return (
    <>
      {isHeard !== undefined && (
        <CoursePart at={at} className={isHeard ? `${css.waits} ${css.over}` : css.waits}>
          Tap {several && "every "}
          <Icon name="speaker-high" size="small" filled /> to go on
        </CoursePart>
      )}
      <Dock>
        <CoursePart at={at}>
          <Button wide onClick={onClick ?? goOn} disabled={isHeard === false} {...button}>
            {children}
          </Button>
        </CoursePart>
      </Dock>
    </>
  );
}
