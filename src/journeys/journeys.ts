import type { UsageEventName, UsageEvents } from "../cloud/usageEvents.ts";
import type { WordHere } from "../rules/words/wordHere.ts";
import type { FeedbackRequest } from "./feedbackRequest.ts";
import type { EntranceName, PageName, Parameters, SectionName, Tab } from "./pages.ts";
import type { TrainingRequest } from "./trainingRequest.ts";

/** Ways through the app that any screen may ask for. The app fills them in at start. */
export interface Journeys {
  /** Opens a page on the stack of the tab in view. */
  openPage(name: PageName, parameters?: Parameters): void;
  /** Puts a page in place of the one on top; "back" then skips the old one. */
  replacePage(name: PageName, parameters?: Parameters): void;
  /** Closes the page on top, as the phone's back does. */
  goBack(): void;
  /** Closes the page on top with so many steps that it has made by itself. */
  goBackOver(inside: number): void;
  /** Follows an address of the app, as a notice or a mail has it. */
  openAddress(address: string): void;
  /** Opens a page that stands alone, such as "login". */
  openEntrance(name: EntranceName, parameters?: Parameters): void;
  /** Puts it in place of what is in view; "back" then skips that. */
  replaceEntrance(name: EntranceName, parameters?: Parameters): void;
  /** Leads to what the person came for, newcomers to the first questions before. */
  arrive(): void;
  /** Starts again for the person who is signed in now: after signing in and signing up. */
  startSession(): Promise<void>;
  /** For somebody new. Anyone who learns here already goes on instead. */
  startAsGuest(): Promise<void>;
  /**
   * Signs out and shows the start page. Resolves when the next person can sign in. `mailedTo`: the new address of the
   * account, where a mail waits.
   */
  endSession(mailedTo?: string): Promise<void>;
  /** The entry of a word as it is read and written where it was tapped. */
  openWordEntry(here: WordHere): void;
  openProfilePage(uid: string): void;
  /** Closes the page on top and shows the tab. */
  requestTab(tab: Tab, section?: SectionName): void;
  /** Practises words of a text, of a list, or those that are due. The last needs an account. */
  startTraining(training: TrainingRequest): void;
  /** Opens the form for a problem, an idea or feedback over the page in view. Guests can use it too. */
  openFeedbackForm(request?: FeedbackRequest): void;
  /** Asks a guest to sign up; resolves to true when the person may go on. */
  needAccount(message?: string): Promise<boolean>;
  /** Counts a usage event; `src/cloud/usageEvents.ts` lists them. */
  logEvent<Name extends UsageEventName>(name: Name, details: UsageEvents[Name]): void;
  /** A short sentence at the foot of the screen. */
  tell(sentence: string): void;
  /** Why an action takes so long, in a dialog that `untilAnswered` asks for. Returns how to give it up. */
  explainWait(words: WaitWords): () => void;
}

export interface WaitWords {
  readonly message: string;
  readonly label: string;
  readonly onTap?: () => void;
  /** Then it has come to an end, well or not. */
  readonly until: Promise<unknown>;
  /** What was open when the action began; anything else that is open keeps the dialog waiting. */
  readonly over: readonly Element[];
}

let filled: Journeys | undefined;

export function fillJourneys(journeys: Journeys) {
  filled = journeys;
}

/** `journeys().openWordEntry(here)` */
export function journeys(): Journeys {
  if (!filled) throw new Error("The journeys are not filled in yet");
  return filled;
}
