/** What support sees of a person who asks, under the short keys of the server's answer. */

import { flag, type Kind, mapOf, moment, type Of, text, whole } from "../records/kinds.ts";
import { field, optional, record } from "../records/record.ts";

/** "Fri, 01 Mar 2024 12:00:00 GMT"; the oldest of the three forms leaves out the zone. */
const httpDate: Kind<number> = {
  shape: text.shape,
  read: (stored, form, report) =>
    moment.read(typeof stored === "string" ? `${stored.replace(/ GMT$/, "")} GMT` : stored, form, report),
  write: (value) => new Date(value).toUTCString(),
};

export const supportUserDetails = record("SupportUserDetails", {
  userId: field("Gh5Ij", text, ""),
  name: optional("A1b2C", text),
  email: optional("d3E4f", text),
  hskLevel: optional("k6LmN", whole),
  charSelection: optional("Op7Qr", text),
  darkMode: optional("s8TuV", text),
  englishTitle: optional("w9XyZ", flag),
  fontStyle: optional("0aB1c", text),
  onboardingDone: optional("D2e3F", flag),
  autoStrokes: optional("G4h5I", flag),
  deviceMaker: optional("j6K7l", text),
  deviceModel: optional("m8N9o", text),
  systemName: optional("P0q1R", text),
  systemVersion: optional("s2T3u", text),
  appVersion: optional("V4w5X", text),
  appBuild: optional("Y6z7A", text),
  deviceName: optional("b8C9d", text),
  systemLocale: optional("E0f1G", text),
  locationPrimary: optional("h2I3j", text),
  locationSecondary: optional("K4l5M", text),
  locationDetail: optional("n6O7p", text),
  lastOnline: optional("q8R9s", httpDate),
  timeZoneName: optional("T0u1V", text),
  streak: optional("f8G9h", whole),
  streakDate: optional("w2X3y", httpDate),
  /** Seconds, by the local time at which they began, with a blank or "T" between day and time. */
  usage: field("vj83x", mapOf(whole), {}),
});
export interface SupportUserDetails extends Of<typeof supportUserDetails> {}
