import { isCancelled } from "../../cloud/errors.ts";
import type { Delivery } from "../../data/cloud/cloud.ts";
import { phoneIsOffline } from "../../data/cloud/phoneIsOffline.ts";
import { journeys } from "../../journeys/journeys.ts";
import { showAppDialog } from "./appDialogs.ts";

/** Shorter waits need no word. */
const UNNOTICED = 2_000;

const patience = () => (phoneIsOffline() ? 0 : UNNOTICED);

/**
 * Waits until the server has said yes or no to what a person must know about: `await untilAnswered(cloud.act(…))`.
 * When that takes long, the person reads what it waits for and can take it back: then it rejects with "cancelled",
 * and the server never does it.
 */
export async function untilAnswered<Answer>({ delivered, cancel }: Delivery<Answer>): Promise<Answer> {
  let isUnwanted = false;
  const takeBack = () => {
    isUnwanted = true;
    cancel();
    timer = setTimeout(tellLater, UNNOTICED);
  };
  const tellLater = () =>
    void showAppDialog({
      title: "Waiting for the connection",
      message:
        "This was on its way when you cancelled. As soon as you are online again you will hear whether that came in time.",
      icon: "wifi-slash",
      primaryLabel: "Ok",
      until: delivered,
    });
  let timer = setTimeout(
    () =>
      void showAppDialog({
        title: "Waiting for the connection",
        message: "Nothing is lost: this is done as soon as you are online again.",
        icon: "wifi-slash",
        primaryLabel: "Cancel",
        onPrimary: takeBack,
        until: delivered,
      }),
    patience(),
  );
  try {
    const answer = await delivered;
    if (isUnwanted) journeys().tell("It was too late to cancel: this is done.");
    return answer;
  } catch (error) {
    if (isCancelled(error)) journeys().tell("Cancelled. Nothing was changed.");
    throw error;
  } finally {
    clearTimeout(timer);
  }
}
