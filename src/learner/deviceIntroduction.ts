import { compareStructural, reaction } from "mobx";
import type { Device } from "../cloud/functions.ts";
import type { Learner } from "./learner.ts";
import { APP_BUILD, APP_VERSION } from "../rules/version.ts";
import type { LearnerStore } from "./surroundings.ts";

/** Told by Chromium only. */
interface BrowserBrand {
  readonly platform?: string;
  readonly brands?: readonly { readonly brand: string; readonly version: string }[];
}

function device(): Device {
  const {
    userAgentData: { platform, brands } = {},
    language,
    userAgent,
  } = navigator as Navigator & {
    readonly userAgentData?: BrowserBrand;
  };
  const browser = brands?.find(({ brand }) => !/not.a.brand/i.test(brand));
  return {
    device_id: "",
    app_version: APP_VERSION,
    app_build: String(APP_BUILD),
    system_locale: language,
    manufacturer: browser?.brand ?? "",
    model: platform ?? /\(([^;)]+)/.exec(userAgent)?.[1] ?? "",
    system_name: platform ?? "",
    node_name: "",
    device_version: browser?.version ?? "",
    time_zone: Intl.DateTimeFormat().resolvedOptions().timeZone,
  };
}

/** Tells the server at each start, and when a guest becomes an account, what the person learns with and where. */
export const deviceIntroduction = (learner: Learner): LearnerStore => {
  const stop = reaction(
    () => learner.account,
    () => void learner.surroundings.ask(() => learner.cloud.call("introduceDevice", device())),
    // The server's word on who is here is mostly what the phone remembered.
    { fireImmediately: true, equals: compareStructural },
  );
  return { ready: Promise.resolve(), close: stop };
};
