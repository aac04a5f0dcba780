import { version } from "../../package.json";

/** "0.12.3" is build 12003: a later version has the higher number. */
export const buildNumber = (text: string) =>
  text.split(".").reduce((number, part) => number * 1000 + (Number.parseInt(part, 10) || 0), 0);

export const APP_VERSION = version;
export const APP_BUILD = buildNumber(version);
