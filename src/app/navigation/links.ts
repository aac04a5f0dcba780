import type { Parameters } from "../../journeys/pages.ts";
import type { Learner } from "../../learner/learner.ts";
import { CAMPAIGNS, campaignClicks, click } from "../../rules/people/campaigns.ts";
import { matched } from "./routes.ts";

/** A tap on a link or a notice that is worth a note. */
interface Click {
  readonly channel: "email" | "notification";
  readonly campaign: string;
  readonly key: string;
  /** Tells it from other messages of the same kind. */
  readonly id: string;
  readonly text?: string | undefined;
  readonly content?: string | undefined;
}

interface Link {
  /** An address of a page or section. */
  readonly leadsTo: string;
  readonly click?: Click;
  /** Only this person may see where it leads. */
  readonly uid?: string | undefined;
}

const HOME = "/";

/**
 * All links into the app beside the addresses of its pages and sections, which stand in `src/journeys/pages.ts`.
 * What a link names is asked for by the page to which it leads: there people can try again.
 */
const LINKS: Readonly<Record<string, (parts: Parameters) => Link>> = {
  welcome: () => ({ leadsTo: "/lessons/path" }),
  "share/article/:text": ({ text }) => ({ leadsTo: `/read/${encodeURIComponent(text!)}?from=link` }),
  notice: readNotice,
  ...Object.fromEntries(
    Object.values(CAMPAIGNS).map(({ link, noted, leadsTo, ...fixed }) => [
      `services/${link}`,
      (parts: Parameters): Link => {
        const { key = "", click: id = "", text, content }: Parameters = { ...fixed, ...parts };
        return {
          leadsTo: text ? `/read/${encodeURIComponent(text)}` : leadsTo,
          click: { channel: "email", campaign: noted, key, id, text, content },
        };
      },
    ]),
  ),
};

function readNotice(data: Parameters): Link {
  const { address = HOME, user_id: uid, article_id: text, content_id: content } = data;
  const { analytics_doc_name: name = "", analytics_key: key, epoch_time_str: id } = data;
  if (!URL.canParse(address, "https://here.test") || (id && !isSecond(id))) return { leadsTo: HOME };
  const link = { leadsTo: address, uid };
  // Anybody can make up a link: it must not write into other documents of the person.
  const [, campaign] = /^analytics_(\w+)$/.exec(name) ?? [];
  if (campaign === undefined || !key || !id) return link;
  return { ...link, click: { channel: "notification", campaign, key, id, text, content } };
}

const isSecond = (text: string) => /^-?\d+$/.test(text) && Math.abs(Number(text)) <= 8.64e12;

/** Where an address of another form leads; undefined for those of pages and sections. */
export function readLink({ pathname, searchParams }: URL): Link | undefined {
  // An empty part counts: a campaign may have nothing to say there.
  const path = pathname.split("/").slice(1);
  // Unless it only ends the address.
  const trimmed = path.at(-1) === "" ? path.slice(0, -1) : path;
  for (const [pattern, read] of Object.entries(LINKS)) {
    const parts = pattern.split("/");
    const isShort = parts.at(-1) === ":content" && path.length === parts.length - 1;
    const parameters = matched(parts, isShort ? [...path, ""] : path) ?? matched(parts, trimmed);
    if (parameters) return read({ ...Object.fromEntries(searchParams), ...parameters });
  }
  return undefined;
}

/** Notes that a message has reached the person. Nobody waits for it. */
export function noteClick({ cloud, uid }: Learner, followed: Click, alreadyInUse = false) {
  const { channel, campaign, key, id, text, content } = followed;
  const keys = channel === "email" ? [key, "clicks", id] : [key, id];
  const noted = click.part({
    channel,
    // The only name that the readers of these notes know.
    device: "android",
    ...(text && { textId: text }),
    ...(content && { contentId: content }),
    ...(alreadyInUse && { wasOpen: true }),
  });
  cloud.write({
    do: "merge",
    path: campaignClicks.at(uid, campaign),
    changes: [
      [keys, "set", noted],
      [[...keys, click.nameOf("date")], "now"],
    ],
  });
}

/** Follows links for the person who is in: notes the click, and says which page or section it names. */
export const linksFor =
  (whoIsHere: () => Learner | undefined) =>
  (address: URL): URL => {
    const link = readLink(address);
    if (!link) return address;
    const learner = whoIsHere();
    // A notice for the person who had this phone before.
    if (link.uid !== undefined && link.uid !== learner?.uid) return new URL(HOME, address);
    if (link.click && learner) noteClick(learner, link.click);
    return new URL(link.leadsTo, address);
  };
