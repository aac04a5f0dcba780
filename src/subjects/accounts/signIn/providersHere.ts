import { observable, runInAction } from "mobx";
import { callAccount, type Provider } from "../../../cloud/account.ts";
import { ask } from "../../../learner/asking.ts";

const providers = observable.box<readonly Provider[]>([], { deep: false });
let hasAsked = false;

/** The ways in beside a password, the same for everybody. For observers. */
export const providersHere = () => providers.get();

/** Also called ahead: a form that hears of them only once it is open grows below the finger. */
export function askForProviders() {
  if (hasAsked) return;
  hasAsked = true;
  ask(() => callAccount("providers", null)).then(
    (answer) => runInAction(() => providers.set(answer)),
    () => (hasAsked = false),
  );
}
