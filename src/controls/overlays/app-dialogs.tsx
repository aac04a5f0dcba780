import { useEffect, useState, type ReactNode } from "react";
import { Button } from "../buttons/Button.tsx";
import type { IconName } from "../icons/Icon.tsx";
import type { Level } from "../look/LevelTheme.tsx";
import { Dialog } from "./Dialog.tsx";

type DialogAction = (close: () => void) => void;

export interface AppDialogOptions {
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
}

interface OpenDialog extends AppDialogOptions {
  key: number;
  open: boolean;
  closed: () => void;
}

let show: ((options: AppDialogOptions) => Promise<void>) | undefined;

/** Shows a dialog from anywhere, such as after an await; done when it is closed. */
export function showAppDialog(options: AppDialogOptions): Promise<void> {
  if (!show) throw new Error("Dialogs need <Look> around the app");
  return show(options);
}

/** Explains something in the colour of a level, with at most one way on. */
export const showLevelColoredDialog = (options: LevelDialogOptions) => {
  const { title, level, content, buttonLabel, onButton } = options;
  const button = buttonLabel && onButton ? { primaryLabel: buttonLabel, onPrimary: onButton } : {};
  return showAppDialog({ title, level, extraContent: content, dismissible: true, ...button });
};

interface LevelDialogOptions {
  title: string;
  level: Level;
  content: ReactNode;
  buttonLabel?: string;
  onButton?: () => void;
}

/** Tells something that the person must have read. */
export const showInfoDialog = ({ onOk, ...options }: InfoOptions) =>
  showAppDialog({ icon: "info", ...options, primaryLabel: "Ok", onPrimary: onOk });

interface InfoOptions extends Pick<AppDialogOptions, "title" | "message" | "icon" | "level" | "dismissible"> {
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
  const { proceed = "Yes", cancel = "No", risky = true, ...shown } = options;
  let confirmed = false;
  await showAppDialog({
    icon: "warning",
    ...shown,
    primaryLabel: proceed,
    onPrimary: () => void (confirmed = true),
    primaryIsRisky: risky,
    secondaryLabel: cancel,
    onSecondary: () => {},
  });
  return confirmed;
}

/** Where the dialogs asked for with `showAppDialog` appear. Part of `Look`. */
export function AppDialogHost() {
  const [dialogs, setDialogs] = useState<readonly OpenDialog[]>([]);
  useEffect(() => {
    let count = 0;
    const own = (options: AppDialogOptions) =>
      new Promise<void>((closed) => {
        const dialog = { ...options, key: count++, open: true, closed };
        setDialogs((others) => [...others, dialog]);
      });
    show = own;
    return () => {
      if (show === own) show = undefined;
    };
  }, []);

  const close = (dialog: OpenDialog) => {
    setDialogs((all) => all.map((one) => (one.key === dialog.key ? { ...one, open: false } : one)));
    dialog.closed();
  };
  const forget = (dialog: OpenDialog) => setDialogs((all) => all.filter(({ key }) => key !== dialog.key));
  return dialogs.map((dialog) => (
    <OneDialog key={dialog.key} dialog={dialog} close={() => close(dialog)} forget={() => forget(dialog)} />
  ));
}

interface OneDialogProps {
  dialog: OpenDialog;
  close: () => void;
  forget: () => void;
}

function OneDialog({ dialog, close, forget }: OneDialogProps) {
  const { closeOnPrimary = true, closeOnSecondary = true, onPrimary, onSecondary } = dialog;
  const press = (action: DialogAction | undefined, closes: boolean) => () => {
    if (closes) close();
    action?.(close);
  };
  return (
    <Dialog
      open={dialog.open}
      onClose={close}
      onClosed={forget}
      title={dialog.title}
      icon={dialog.icon}
      message={dialog.message}
      level={dialog.level}
      dismissible={dialog.dismissible ?? !dialog.primaryLabel}
      buttons={
        dialog.primaryLabel && (
          <>
            {dialog.secondaryLabel && onSecondary && (
              <Button short kind="quiet" onClick={press(onSecondary, closeOnSecondary)}>
                {dialog.secondaryLabel}
              </Button>
            )}
            <Button
              short
              kind={dialog.primaryIsRisky ? "wrong" : "main"}
              onClick={press(onPrimary, closeOnPrimary)}
            >
              {dialog.primaryLabel}
            </Button>
          </>
        )
      }
    >
      {dialog.extraContent}
    </Dialog>
  );
}
