import { address } from "../records/address.ts";

interface CampaignForm {
  /** How its links go on behind "/services/". */
  readonly link: string;
  /** Where a person's clicks are noted. */
  readonly document: string;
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
  streak: { link: "streak/:key/:click/:content", document: "analytics_streak", leadsTo: "/practice/review" },
  recommendation: {
    link: "recommend/article/:key/:text/:click/:content",
    document: "analytics_recommend_article",
    leadsTo: "/lessons/path",
  },
  practice: {
    link: "study/practice/:click/:content",
    document: "analytics_study",
    key: "practice",
    leadsTo: "/practice/review",
  },
  reading: {
    link: "study/read/:text/:click/:content",
    document: "analytics_study",
    key: "read",
    leadsTo: "/lessons/path",
  },
  report: {
    link: "progress_report/:key/:click/:content",
    document: "analytics_progress_report",
    leadsTo: "/user/statistics",
  },
  absence: {
    link: "inactivity/:key/:text/:click/:content",
    document: "analytics_inactivity",
    leadsTo: "/lessons/path",
  },
};

/** Where a person's clicks are noted. */
export const campaignClicks = address("users/{uid}/private/{document}");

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
  analytics_doc_name: CAMPAIGNS[name].document,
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
