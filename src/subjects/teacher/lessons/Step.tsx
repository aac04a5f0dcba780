import type { ReactNode } from "react";
import { Button, Dock, Frame, Screen } from "../../../controls/index.ts";
import styles from "./Step.module.css";

interface StepProps {
  title: string;
  /** What the button says that ends the step. */
  next: string;
  onNext: () => void;
  busy?: boolean;
  disabled?: boolean;
  /** Why the step can't end yet. */
  fault?: string | undefined;
  onBack: () => void;
  backIcon?: "close";
  children: ReactNode;
}

/** On a small phone the fault would cover the very field in which somebody types. */
function showField(fault: HTMLElement | null) {
  if (fault) document.activeElement?.scrollIntoView({ block: "nearest" });
}

/** A page on the way to a lesson. Its button stays in reach, however much there is to choose. */
export const Step = ({
  title,
  next,
  onNext,
  busy,
  disabled,
  fault,
  onBack,
  backIcon,
  children,
}: StepProps) => (
  <Screen landmark={false}>
    <Frame
      title={title}
      landscape="foot"
      onBack={onBack}
      backIcon={backIcon}
      dock={
        <Dock>
          {fault && (
            <p ref={showField} className={styles.fault} role="status">
              {fault}
            </p>
          )}
          <Button wide busy={busy} disabled={disabled || fault !== undefined} onClick={onNext}>
            {next}
          </Button>
        </Dock>
      }
    >
      <div className={styles.step}>{children}</div>
    </Frame>
  </Screen>
);
