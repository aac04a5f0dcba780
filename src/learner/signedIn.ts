import { type Account, AccountError, callAccount, type PhoneKey } from "../cloud/account.ts";
import { SOCKET_PATH } from "../cloud/protocol.ts";
import { pause } from "../rules/time.ts";
import type { AreaName } from "../storage/areas.ts";
import { type Claims, claimsOfThisTab } from "../storage/claims.ts";
import { openPhone, type Phone } from "../storage/phone.ts";
import { CloudClient } from "./cloud/cloudClient.ts";
import { isServerReached } from "./cloud/phoneIsOffline.ts";
import { Learner } from "./learner.ts";
import { lifecycle, type OtherTabs } from "./lifecycle.ts";
import { LAST_PERSON, rememberAccount, rememberedAccount } from "./rememberedAccount.ts";
import type { LearnerStore } from "./surroundings.ts";

/** What the browser gives. Tests hand in their own. */
export interface Platform {
  openPhone(): Promise<Phone>;
  claims(): Claims;
  connect(): WebSocket;
  callAccount: typeof callAccount;
  /** Small texts that may lie open on the phone. */
  readonly notes: Pick<Storage, "getItem" | "setItem" | "removeItem">;
  now(): number;
  random(): number;
  /** Follows the phone's sleep, its network and its other tabs. */
  lifecycle(learner: Learner, otherTabs: OtherTabs): LearnerStore;
}

const thisDevice = (): Platform => ({
  openPhone,
  claims: claimsOfThisTab,
  connect: () => new WebSocket(new URL(SOCKET_PATH, location.href.replace(/^http/, "ws"))),
  callAccount,
  notes: localStorage,
  now: Date.now,
  random: Math.random,
  lifecycle,
});

/** Who signed out without a connection: the server has to hear of it before it is asked who is here. */
const LEFT_OFFLINE = "vexilo.left";

/** Signing out waits no longer than this for a server that takes nothing of what is unsent, or doesn't answer. */
const SIGN_OUT_TIMEOUT = 1_500;

/** It is asked for twice before there seems to be no connection. */
const KEY_TIMEOUT = 7_500;

interface SignedInNeeds extends OtherTabs {
  reportError(tag: string, error: unknown): void;
  logBreadcrumb(step: string): void;
  /** Somebody took something back before the app was closed. */
  tookBack(wasInTime: boolean): void;
}

/** Lets people in on this phone and out again. */
export class SignedIn {
  readonly #device: Platform;
  readonly #needs: SignedInNeeds;
  #phone: Promise<Phone> | undefined;
  #hasAsked = false;
  /** On a new phone it comes with the answer who is here. */
  #keyAhead: Promise<PhoneKey | null> | undefined;

  constructor(needs: SignedInNeeds, device = thisDevice()) {
    this.#needs = needs;
    this.#device = device;
  }

  /** Asks the account service. */
  currentAccount = async (): Promise<Account | null> => {
    const isFirstQuestion = !this.#hasAsked;
    this.#hasAsked = true;
    try {
      // Later questions follow a new sign-in, which has ended the old session.
      if (isFirstQuestion) await this.#endLeftSession();
    } catch {
      // Anyone who left stays out, also when the server still can't hear of it.
      return null;
    }
    const { notes, callAccount: call } = this.#device;
    notes.removeItem(LEFT_OFFLINE);
    if (!notes.getItem(LAST_PERSON)) {
      this.#keyAhead = call("phoneKey", null, KEY_TIMEOUT);
      this.#keyAhead.catch(() => {});
    }
    return call("current", null);
  };

  whyEnded = () => this.#device.callAccount("whyEnded", null);

  /** A new guest, unless somebody learns here already, in another tab: nobody could get back to them. */
  startGuest = async (): Promise<void> => {
    const { callAccount: call } = this.#device;
    await this.#endLeftSession();
    if (!(await call("current", null))) await call("startGuest", null);
  };

  /** Who used this phone last, if their things can be opened without the server. */
  rememberedAccount = async (): Promise<Account | null> => {
    const uid = this.#device.notes.getItem(LAST_PERSON);
    // Opens while the server is asked who is here.
    const opening = this.#openPhone();
    opening.catch(() => {});
    if (!uid) return null;
    const phone = await opening;
    return (await phone.hasKey(uid)) ? rememberedAccount(phone.area(uid, "local"), uid) : null;
  };

  openLearner = async (account: Account): Promise<Learner> => {
    const { uid } = account;
    const { connect, notes, now, random, claims } = this.#device;
    const { reportError, logBreadcrumb, tookBack, askWhoIsHere } = this.#needs;
    const phone = await this.#openPhone();
    const isArriving = !(await phone.hasKey(uid));
    if (isArriving) {
      const key = await this.#fetchKey(uid);
      // A full phone asks for it again at the next start.
      await phone.keepKey(uid, key).catch((error: unknown) => reportError("phone key", error));
    }
    const cloud = await CloudClient.open({
      uid,
      documents: phone.area(uid, "documents"),
      followed: phone.area(uid, "followed"),
      lastReads: phone.area(uid, "lastReads"),
      outboxes: phone.outboxes(uid),
      claims: claims(),
      notes,
      connect,
      now,
      reportError,
      logBreadcrumb,
      sessionEnded: askWhoIsHere,
      tookBack,
      personTold(role, isVerified) {
        const { account } = learner;
        if (role !== account.role || isVerified !== account.emailVerified) askWhoIsHere();
      },
    });
    const surroundings = {
      uid,
      cloud,
      area: <Name extends AreaName>(name: Name) => phone.area(uid, name),
      now: () => cloud.now(),
      random,
      reportError,
    };
    notes.setItem(LAST_PERSON, uid);
    rememberAccount(surroundings, account);
    const learner: Learner = new Learner(surroundings, account, isArriving ? cloud.unsent : 0);
    learner.use(() => this.#device.lifecycle(learner, this.#needs));
    return learner;
  };

  /**
   * Takes the person's things off this phone. What the server could not take any more stays behind, sealed,
   * until the same person returns; resolves to how many actions that are.
   */
  forgetLearner = async (learner: Learner): Promise<number> => {
    const { notes } = this.#device;
    const { uid, cloud } = learner;
    // Whatever fails on the way, the next person must not find this one here.
    const surely = (step: Promise<unknown>) =>
      step.catch((error: unknown) => this.#needs.reportError("sign out", error));
    await surely(learner.leave());
    await surely(learner.flush());
    await emptied(learner);
    await surely(learner.close());
    const left = cloud.unsent;
    await this.#endSession(uid);
    // Tells the other tabs, too, unless somebody else has signed in there already.
    if (notes.getItem(LAST_PERSON) === uid) notes.removeItem(LAST_PERSON);
    await surely(this.#openPhone().then((phone) => phone.forget(uid)));
    return left;
  };

  async #endLeftSession() {
    const { notes } = this.#device;
    const uid = notes.getItem(LEFT_OFFLINE);
    // Until 1 July 2027: at first it wasn't noted who it was.
    if (uid === "yes") await this.#device.callAccount("signOut", null);
    else if (uid) await this.#signOut(uid);
    notes.removeItem(LEFT_OFFLINE);
  }

  async #endSession(uid: string) {
    try {
      await this.#signOut(uid, SIGN_OUT_TIMEOUT);
    } catch {
      this.#device.notes.setItem(LEFT_OFFLINE, uid);
    }
  }

  /** Somebody else may have signed in meanwhile: that session is theirs. */
  async #signOut(uid: string, timeout?: number) {
    const { callAccount: call } = this.#device;
    if ((await call("current", null, timeout))?.uid === uid) await call("signOut", null, timeout);
  }

  async #fetchKey(uid: string): Promise<readonly number[]> {
    const ahead = await this.#keyAhead?.catch(() => null);
    this.#keyAhead = undefined;
    const answer = ahead?.uid === uid ? ahead : await this.#device.callAccount("phoneKey", null, KEY_TIMEOUT);
    // Somebody else has signed in meanwhile, in another tab.
    if (answer?.uid !== uid) throw new AccountError("user-mismatch");
    return answer.key;
  }

  #openPhone() {
    this.#phone ??= this.#device.openPhone();
    return this.#phone;
  }
}

async function emptied({ cloud }: Learner) {
  let { waiting } = cloud;
  let until = Date.now() + SIGN_OUT_TIMEOUT;
  while (isServerReached(cloud) && cloud.waiting > 0 && Date.now() < until) {
    await pause(50);
    if (cloud.waiting < waiting) until = Date.now() + SIGN_OUT_TIMEOUT;
    waiting = cloud.waiting;
  }
}
