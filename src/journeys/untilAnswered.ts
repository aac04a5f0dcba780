import { isCancelled } from "../cloud/errors.ts";
import type { Delivery } from "../learner/cloud/cloud.ts";
import { phoneIsOffline } from "../learner/cloud/phoneIsOffline.ts";
import { inTheWay } from "./inTheWay.ts";
import { journeys, type WaitWords } from "./journeys.ts";

/** Shorter waits need no word. */
const UNNOTICED = 2_000;

const patience = () => (phoneIsOffline() ? 0 : UNNOTICED);

/** For somebody who took something back on a dead line and closed the app before there was an answer. */
export const tellWhetherInTime = (wasInTime: boolean) =>
  journeys().tell(
    wasInTime
      ? "What you cancelled before you closed the app was cancelled in time. Nothing was changed."
      : "It was too late for what you cancelled before you closed the app: this is done.",
  );

/**
 * Waits until the server has said yes or no to what a person must know about: `await untilAnswered(cloud.act(…))`.
 * When that takes long, the person reads what it waits for and can take it back: then it rejects with "cancelled",
 * and the server never does it.
 */
export async function untilAnswered<Answer>({ delivered, cancel }: Delivery<Answer>): Promise<Answer> {
  let isUnwanted = false;
  // The sheet in which the action began, but not what the person has opened since.
  const here = inTheWay();
  let giveUp = () => {};
  const explain = (message: string, button: Pick<WaitWords, "label" | "onTap">) => {
    giveUp = journeys().explainWait({ message, ...button, until: delivered, over: here });
  };
  const takeBack = () => {
    isUnwanted = true;
    cancel();
    timer = setTimeout(tellLater, patience());
  };
  const tellLater = () =>
    explain(
      "This was on its way when you cancelled. As soon as you are online again you will hear whether that came in time.",
      { label: "Ok" },
    );
  const offerToCancel = () =>
    explain("Nothing is lost: this is done as soon as you are online again.", {
      label: "Cancel",
      onTap: takeBack,
    });
  let timer = setTimeout(offerToCancel, patience());
  try {
    const answer = await delivered;
    if (isUnwanted) journeys().tell("It was too late to cancel: this is done.");
    return answer;
  } catch (error) {
    if (isCancelled(error)) journeys().tell("Cancelled. Nothing was changed.");
    throw error;
  } finally {
    clearTimeout(timer);
    giveUp();
  }
}
