import { anything, flag, like, mapFrom, mapOf, moment, text, upTo } from "../records/kinds.ts";
import { optional, record, kindAt } from "../records/record.ts";
import type { MapShape } from "../records/shape.ts";

interface CampaignForm {
  /** How its links go on behind "/services/". */
  readonly link: string;
  /** Where a person's clicks are noted: the end of a document's name. */
  readonly noted: string;
  /** The name of its only message there. */
  readonly key?: string;
  /** Where it leads without a text. */
  readonly leadsTo: string;
}

type CampaignName = "streak" | "recommendation" | "practice" | "reading" | "report" | "absence";

/**
 * Reminders and reports that call people back. It is noted when somebody follows one: only that shows which of them
 * are worth sending.
 */
export const CAMPAIGNS: Readonly<Record<CampaignName, CampaignForm>> = {
  streak: { link: "streak/:key/:click/:content", noted: "streak", leadsTo: "/practice/review" },
  recommendation: {
    link: "recommend/article/:key/:text/:click/:content",
    noted: "recommend_article",
    leadsTo: "/lessons/path",
  },
  practice: {
    link: "study/practice/:click/:content",
    noted: "study",
    key: "practice",
    leadsTo: "/practice/review",
  },
  reading: {
    link: "study/read/:text/:click/:content",
    noted: "study",
    key: "read",
    leadsTo: "/lessons/path",
  },
  report: {
    link: "progress_report/:key/:click/:content",
    noted: "progress_report",
    leadsTo: "/user/statistics",
  },
  absence: {
    link: "inactivity/:key/:text/:click/:content",
    noted: "inactivity",
    leadsTo: "/lessons/path",
  },
};

/** Somebody followed a link. */
export const click = record("Click", {
  channel: optional("channel", text),
  device: optional("device", text),
  textId: optional("article_id", text),
  contentId: optional("content_id", text),
  wasOpen: optional("already_in_use", flag),
  date: optional("clicked_at", moment),
});
/** By the second in which the message was sent. */
const clicks = mapFrom(like("1234567890123"), click, 500).shape as MapShape;

/** A person's clicks, by the message's key: those on a notice, and below "clicks" those in a mail. */
export const campaignClicks = kindAt(
  "users/{uid}/private/analytics_{campaign}",
  upTo(100_000, mapOf({ ...anything, shape: { is: "fields", of: { clicks }, others: clicks } })),
);

export interface Campaign {
  readonly name: CampaignName;
  /** Which of its messages it is, where it has several. */
  readonly key?: string;
}

/** The link of a mail that is sent in this second. What it has no word for stays empty between the slashes. */
export function campaignLink({ name, key = "" }: Campaign, second: number): string {
  const parts: Readonly<Record<string, string>> = { key, click: String(second) };
  const link = CAMPAIGNS[name].link.replace("/:content", "");
  return `/services/${link.replace(/:(\w+)/g, (_, part: string) => parts[part] ?? "")}`;
}

/** What a notice says of its campaign. Push services deliver texts only. */
export const campaignData = ({ name, key = "" }: Campaign, second: number) => ({
  analytics_doc_name: `analytics_${CAMPAIGNS[name].noted}`,
  analytics_key: CAMPAIGNS[name].key ?? key,
  epoch_time_str: String(second),
});

/** A notice as a link: all that it carries, beside its words. */
export function noticeLink(data: Readonly<Record<string, unknown>>): string {
  const texts = Object.entries(data).filter(
    (entry): entry is [string, string] =>
      typeof entry[1] === "string" && !["title", "body"].includes(entry[0]),
  );
  return `/notice?${new URLSearchParams(texts)}`;
}
