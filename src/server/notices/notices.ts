import { randomUUID } from "node:crypto";
import type { Data } from "../../cloud/documents.ts";
import { campaignData, campaignLink, type Campaign } from "../../rules/people/campaigns.ts";
import { type Notice, notice as noticeRecord, noticeList, pushAccess } from "../../rules/people/notice.ts";
import { userProfile } from "../../rules/people/profiles.ts";
import { MINUTE } from "../../rules/time.ts";
import { cutShort } from "../../rules/wording.ts";
import type { Accounts } from "../accounts/index.ts";
import { untoldNotice } from "../collections/serverDocuments.ts";
import type { Documents } from "../documents/index.ts";
import { type Ledger, whoPays } from "../limits/index.ts";
import type { SendMail } from "../mail/index.ts";
import { Reactions } from "../reactions/reactions.ts";
import type { Push } from "./push.ts";
import { tellingUntold } from "./untold.ts";

export type NewNotice = Omit<Notice, "date"> & {
  /** For what calls people back: each click is noted there, and the settings can end it. */
  readonly campaign?: Campaign;
};

export interface NoticesNeeds {
  readonly accounts: Accounts;
  readonly documents: Documents;
  readonly ledger: Pick<Ledger, "pay">;
  readonly sendMail: SendMail;
  readonly publicUrl: string;
  /** Shows it in open apps: those in view, or those in the background. False if there is none. */
  readonly showNow: (uid: string, notice: Data, inView: boolean) => boolean;
  readonly push: Push | null;
  readonly now: () => number;
  readonly reportError: (tag: string, error: unknown) => void;
}

const KEPT = 30;
/** What a phone shows of a notice. Names, titles and messages in it are as long as somebody else likes. */
const LONGEST = { title: 100, body: 300 };

const short = <Some extends NewNotice>(notice: Some): Some => ({
  ...notice,
  title: cutShort(notice.title, LONGEST.title),
  body: cutShort(notice.body, LONGEST.body),
});

/** Ways that the person allows: the setting "send_reminders" and its like. */
type NoticeChannels = readonly [device: boolean, mail: boolean];

/** Tells people something that they asked to be told. */
export class Notices {
  readonly #needs: NoticesNeeds;
  readonly #untold: Reactions;

  constructor(needs: NoticesNeeds) {
    this.#needs = needs;
    this.#untold = new Reactions(
      needs.documents,
      [tellingUntold((...news) => this.notify(...news))],
      needs.reportError,
    );
  }

  /** Null without Web Push. */
  get pushKey() {
    return this.#needs.push?.publicKey ?? null;
  }

  close = () => this.#untold.close();

  /** On the person's devices if one can be reached, otherwise by mail. `date`: when it happened. */
  async notify(uid: string, notice: NewNotice, [device, mail]: NoticeChannels, date = this.#needs.now()) {
    if ((!device && !mail) || this.#isLeaving(uid)) return;
    await this.#keep(uid, { ...notice, date });
    const { campaign, ...words } = short(notice);
    // Phones change hands: the app shows it only to the person it is for.
    const data = { ...words, user_id: uid, ...(campaign && campaignData(campaign, this.#second())) };
    const { showNow } = this.#needs;
    const isSeen = device && (showNow(uid, data, true) || (await this.#push(uid, data)));
    if (isSeen) return;
    // A tab forgotten at home shows it, too, and nobody knows whether anybody is there.
    if (device) showNow(uid, data, false);
    if (mail) await this.mail(uid, notice);
  }

  /**
   * Without waiting for a push service: it is saved together with what else is written in this turn, and told as soon
   * as that works.
   */
  notifySoon(uid: string, notice: Omit<NewNotice, "campaign">, ways: NoticeChannels) {
    const { documents, now, reportError } = this.#needs;
    const data = { ...noticeRecord.toCloud({ ...notice, date: now() }), ways };
    const path = untoldNotice.at(uid, randomUUID());
    const save = async () => documents.put({ do: "set", path, data });
    save().catch((error: unknown) => {
      reportError("notice", error);
      setTimeout(() => void save().catch(() => {}), MINUTE).unref();
    });
  }

  /**
   * What somebody did with this person: followed them, shared a text. It is heard of only so often, and less of those
   * whom they don't follow; the rest comes without a notice.
   */
  notifyOf(from: string, uid: string, notice: NewNotice) {
    const { following } = userProfile.in(this.#needs.documents, uid);
    const { accounts, ledger } = this.#needs;
    const cost = following.includes(from) ? "noticesOfFriends" : "notices";
    if (ledger.pay(cost, accounts.payerOf(from, whoPays().network), 1, uid))
      this.notifySoon(uid, notice, [true, false]);
  }

  /** The latest ones can be read again in the app. */
  async #keep(uid: string, notice: Notice) {
    const { documents } = this.#needs;
    const path = noticeList.at(uid);
    const { latest } = noticeList.fromCloud(documents.read(path));
    // A mail that couldn't be sent at once tells it another time.
    if (latest.some(({ date, address }) => date === notice.date && address === notice.address)) return;
    const all = [notice, ...latest].slice(0, KEPT);
    const data = noticeList.toCloud({ latest: all.map(short) });
    await documents.put({ do: "set", path, data });
  }

  /** Only to addresses that their owner has confirmed. */
  async mail(uid: string, { title, body, address, campaign }: NewNotice) {
    const { accounts, publicUrl, sendMail } = this.#needs;
    const account = accounts.get(uid);
    if (!account?.email || !account.emailVerified || this.#isLeaving(uid)) return;
    const hint = campaign ? "\n\nYou can change what we send you in the settings of the app." : "";
    const link = campaign ? campaignLink(campaign, this.#second()) : address;
    const button = { label: "Open Vexilo", address: publicUrl + link };
    await sendMail({ to: account.email, subject: title, text: body + hint, button });
  }

  /** Who has deleted the account wants to hear nothing more. */
  #isLeaving(uid: string) {
    return (this.#needs.accounts.get(uid)?.deletedAt ?? null) !== null;
  }

  #second() {
    return Math.floor(this.#needs.now() / 1000);
  }

  async #push(uid: string, notice: Data): Promise<boolean> {
    const { documents, push } = this.#needs;
    const path = pushAccess.at(uid);
    const { tokens } = pushAccess.fromCloud(documents.read(path));
    if (!push) return false;
    const results = await Promise.all(
      tokens.slice(-10).map(async (token) => [token, await push.send(token, notice)] as const),
    );
    const gone = results.flatMap(([token, result]) => (result === "gone" ? [token] : []));
    if (gone.length > 0) {
      await documents.put({ do: "merge", path, changes: [pushAccess.change("tokens", "remove", gone)] });
    }
    return results.some(([, result]) => result === "sent");
  }
}
