import { journeys } from "./journeys.ts";

/** Only who has an account can follow others: a guest is asked for one first. */
export async function findFriends() {
  if (await journeys().needAccount()) journeys().openPage("people", { group: "friends" });
}
