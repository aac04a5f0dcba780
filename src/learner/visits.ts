import { compareStructural, reaction } from "mobx";
import { ERROR_TAGS } from "../cloud/errorReport.ts";
import type { DeviceDetails } from "../cloud/functions.ts";
import { dayOf } from "../rules/calendar.ts";
import { APP_BUILD, APP_VERSION } from "../rules/version.ts";
import type { Learner } from "./learner.ts";
import { LOCAL_KEYS } from "./local.ts";
import type { LearnerStore } from "./surroundings.ts";
import { usageClock } from "./usage/usageClock.ts";

/** Told by Chromium only. */
interface BrowserBrand {
  readonly platform?: string;
  readonly brands?: readonly { readonly brand: string; readonly version: string }[];
}

/** Each names itself in its own way; most also say that they are Safari. */
const BROWSERS = {
  Firefox: /(?:Firefox|FxiOS)\/([\d.]+)/,
  Chrome: /CriOS\/([\d.]+)/,
  Edge: /EdgiOS\/([\d.]+)/,
  Safari: /Version\/([\d.]+)/,
  // From the home screen of an iPhone.
  WebKit: /AppleWebKit\/([\d.]+)/,
};

/** What other browsers than Chromium tell, all in one line: "(iPhone; CPU iPhone OS 17_4 like Mac OS X) … Version/17.4 …". */
export function deviceIn(userAgent: string) {
  const [, model = ""] = /\(([^;)]+)/.exec(userAgent) ?? [];
  const [system = model] = /(iPhone OS|Mac OS X|Android|Windows NT|CPU OS) [\d._]+/.exec(userAgent) ?? [];
  const [browser = "", version] =
    Object.entries(BROWSERS).find(([, pattern]) => pattern.test(userAgent)) ?? [];
  return {
    manufacturer: browser,
    model,
    system_name: system.replace("CPU OS", "iPad OS").replaceAll("_", "."),
    device_version: version?.exec(userAgent)?.[1] ?? "",
  };
}

function device(): DeviceDetails {
  const { userAgentData, language, userAgent } = navigator as Navigator & {
    readonly userAgentData?: BrowserBrand;
  };
  const { platform = "", brands } = userAgentData ?? {};
  const browser = brands?.find(({ brand }) => !/not.a.brand/i.test(brand));
  return {
    device_id: "",
    app_version: APP_VERSION,
    app_build: String(APP_BUILD),
    system_locale: language,
    ...(browser
      ? {
          manufacturer: browser.brand,
          model: platform,
          system_name: platform,
          device_version: browser.version,
        }
      : deviceIn(userAgent)),
    node_name: "",
    time_zone: timeZone(),
  };
}

const timeZone = () => Intl.DateTimeFormat().resolvedOptions().timeZone;

/**
 * Tells the server that the person is here, with what and where: at each start, when somebody comes back to the open
 * app on another day or in another time zone, and when a guest becomes an account. Reminders go by it.
 */
export const visits = (learner: Learner): LearnerStore => {
  const { cloud, surroundings } = learner;
  const { ask, area, now, reportError } = surroundings;
  const announce = (kind: string) => ask(() => cloud.call("announceMoment", kind));
  async function tell() {
    await ask(() => cloud.call("introduceDevice", device()));
    await announce("app_opened");
    const today = dayOf(now());
    const local = area("local");
    if ((await local.get(LOCAL_KEYS.remindedOn)) === today) return;
    await local.put([[LOCAL_KEYS.remindedOn, today]]);
    await announce("absence_reminder");
  }
  const stop = reaction(
    // The clock looks again and again where the phone is.
    () => [learner.account, learner.use(usageClock).lastDay, learner.clock.now && timeZone()],
    () => void tell().catch((error: unknown) => reportError(ERROR_TAGS.visit, error)),
    // The server's word on who is here is mostly what the phone remembered.
    { fireImmediately: true, equals: compareStructural },
  );
  return { ready: Promise.resolve(), close: stop };
};
