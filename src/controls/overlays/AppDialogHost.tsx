import { useCallback, useEffect, useState } from "react";
import { Button } from "../buttons/Button.tsx";
import { dialogRequests, type DialogAction, type DialogRequest } from "./appDialogs.ts";
import { Dialog } from "./Dialog.tsx";
import { useFocusBefore } from "./useFocusBefore.ts";

interface OpenDialog extends DialogRequest {
  key: number;
  open: boolean;
}

/** Where the dialogs asked for with `showAppDialog` appear. Part of `Look`. */
export function AppDialogHost() {
  const [dialogs, setDialogs] = useState<readonly OpenDialog[]>([]);
  const close = useCallback((dialog: OpenDialog) => {
    setDialogs((all) => all.map((one) => (one.key === dialog.key ? { ...one, open: false } : one)));
    dialog.closed();
  }, []);
  useEffect(() => {
    let count = 0;
    return dialogRequests.serve((request) => {
      const dialog = { ...request, key: count++, open: true };
      setDialogs((others) => [...others, dialog]);
      const end = () => close(dialog);
      request.until?.then(end, end);
    });
  }, [close]);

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
  const finalFocus = useFocusBefore();
  const { closeOnPrimary = true, closeOnSecondary = true, onPrimary, onSecondary } = dialog;
  const press = (action: DialogAction | undefined, closes: boolean) => () => {
    if (closes) close();
    action?.(close);
  };
  return (
    <Dialog
      finalFocus={finalFocus}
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
