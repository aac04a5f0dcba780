import { version } from "../../package.json";
import { address } from "./records/address.ts";
import { type Data, flag, isData, moment, type Of, text, whole } from "./records/kinds.ts";
import { field, optional, record, required } from "./records/record.ts";
import { DAY } from "./time.ts";

/** "0.12.3" is build 12003: a later version has the higher number. */
export const buildNumber = (text: string) =>
  text.split(".").reduce((number, part) => number * 1000 + (Number.parseInt(part, 10) || 0), 0);

/** Where the server tells the hash of all files of the app, as its page has it. */
export const BUILD_ADDRESS = "/api/build";

export const APP_VERSION = version;
export const APP_BUILD = buildNumber(version);

/** A build that the server has given to people. */
export const servedVersion = record("ServedVersion", {
  version: required("version", text),
  /** At least that of its version: what is built anew under the same version gets the next number. */
  build: required("build", whole),
  /** The hash of all its files. */
  files: optional("files", text),
  date: required("date", moment),
  /** Only builds with this mark are offered. */
  isOffered: field("android", flag, false),
});
export interface ServedVersion extends Of<typeof servedVersion> {}

/** Holds them by their build. */
export const versionList = address("app_info/version");

export const servedVersions = (data: Data | null): ServedVersion[] =>
  Object.entries(data ?? {}).flatMap(([build, entry]) => {
    const read = /^\d+$/.test(build) && isData(entry) ? servedVersion.fromCloud(entry) : undefined;
    return read?.isOffered ? [read] : [];
  });

/** Undefined where none was served yet. */
export const newestOf = (versions: readonly ServedVersion[]) =>
  versions.toSorted((one, other) => one.build - other.build).at(-1);

const OLD = 60 * DAY;

/** Two builds behind, and older than 60 days: people have to change to the newest. */
export function isOutdated(versions: readonly ServedVersion[], build: number, now: number): boolean {
  const running = versions.find((version) => version.build === build);
  const newer = versions.filter((version) => version.build > build);
  return running !== undefined && newer.length >= 2 && running.date + OLD < now;
}
