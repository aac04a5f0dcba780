import type { ReactNode } from "react";
import type { IconName } from "../icons/Icon.tsx";
import type { Level } from "../look/LevelTheme.tsx";
import { Requests } from "./requests.ts";
import { nothingElseUntil, openUnasked } from "./unasked.ts";

export type DialogAction = (close: () => void) => void;

interface AppDialogOptions {
  title: string;
  message?: ReactNode;
  icon?: IconName;
  /** The dialog's colours; the learner's own level when left out. */
  level?: Level;
  /** Without a button a tap beside the dialog, "back" and Escape close it. */
  primaryLabel?: string;
  onPrimary?: DialogAction;
  /** Deletes something or can't be taken back. */
  primaryIsRisky?: boolean;
  /** Shown only together with its action. */
  secondaryLabel?: string;
  onSecondary?: DialogAction;
  /** false: the dialog stays open until the action calls `close`. */
  closeOnPrimary?: boolean;
  closeOnSecondary?: boolean;
  extraContent?: ReactNode;
  /** A tap beside it closes it. */
  dismissible?: boolean;
  /** Closes by itself when this has ended, well or not. */
  until?: Promise<unknown>;
}

export interface DialogRequest extends AppDialogOptions {
  closed: () => void;
}

export const dialogRequests = new Requests<DialogRequest>();

/** Shows a dialog from anywhere, such as after an await; done when it is closed. */
export const showAppDialog = (options: AppDialogOptions) =>
  nothingElseUntil(new Promise<void>((closed) => dialogRequests.add({ ...options, closed })));

/** Tells something that the person must have read. */
export const showInfoDialog = ({ ok = "Ok", onOk, ...options }: InfoOptions) =>
  showAppDialog({ icon: "info", ...options, primaryLabel: ok, onPrimary: onOk });

/**
 * The same for how something ended that was begun a while ago: whoever does something else by now is not disturbed in
 * it. Done when it was read.
 */
export const tellWhenFree = (options: InfoOptions) =>
  new Promise<void>((read) => {
    openUnasked({ kind: "answer", open: () => showInfoDialog(options).then(read) });
  });

interface InfoOptions extends Pick<AppDialogOptions, "title" | "message" | "icon" | "level" | "dismissible"> {
  /** What its button says. */
  ok?: string;
  onOk?: () => void;
}

interface ConfirmOptions extends Pick<AppDialogOptions, "title" | "message" | "icon" | "level"> {
  /** The label that goes ahead. */
  proceed?: string;
  cancel?: string;
  /** false for questions that lose nothing. */
  risky?: boolean;
}

/** Asks before something that loses data. True when the person goes ahead; "back" and Escape mean no. */
export async function showConfirmDialog(options: ConfirmOptions): Promise<boolean> {
  const { proceed = "Yes", cancel = "No", risky = true, ...dialog } = options;
  let confirmed = false;
  await showAppDialog({
    icon: "warning",
    ...dialog,
    primaryLabel: proceed,
    onPrimary: () => void (confirmed = true),
    primaryIsRisky: risky,
    secondaryLabel: cancel,
    onSecondary: () => {},
  });
  return confirmed;
}
