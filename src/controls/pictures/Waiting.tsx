import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { connectionState } from "../../learner/connectionState.ts";
import { useLearner } from "../../learner/learner.ts";
import { NoConnection } from "./NoConnection.tsx";
import { TakesLong } from "./TakesLong.tsx";

interface WaitingProps {
  /** What comes once there is a connection. */
  text?: string;
  /** Grey, in the shape of what comes. */
  children: ReactNode;
}

/** In place of what nobody knows yet. When it doesn't come, it says why and offers another try. */
export const Waiting = observer(function Waiting({ text, children }: WaitingProps) {
  const learner = useLearner();
  const tryAgain = () => learner.cloud.hurry();
  if (learner.use(connectionState).isLost) {
    return <NoConnection text={text ?? "This comes as soon as you are online."} onRetry={tryAgain} />;
  }
  return (
    <>
      {children}
      {learner.cloud.online && <TakesLong onRetry={tryAgain} />}
    </>
  );
});
