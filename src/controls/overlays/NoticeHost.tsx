import "./overlays.css";
import { Toast } from "@base-ui/react/toast";
import { useEffect } from "react";
import { isInView } from "../tour/tours.ts";
import { notices } from "./showNotice.ts";

/** Where notices appear. Part of `Look`. */
export const NoticeHost = () => (
  <Toast.Provider limit={1} timeout={4000}>
    <Toast.Portal>
      <Toast.Viewport className="notices">
        <Notices />
      </Toast.Viewport>
    </Toast.Portal>
  </Toast.Provider>
);

/** In a chat the latest answer stands at the foot, in an exercise the choices: there notices come below the head. */
const isFootNeeded = () =>
  [...document.querySelectorAll(".input-bar.message, .progress-head, .open-behind")].some(isInView);

function Notices() {
  const { toasts, add, close } = Toast.useToastManager();
  useEffect(
    () =>
      notices.serve(({ sentence, action }) => {
        const id = add({
          description: sentence,
          ...(isFootNeeded() && { type: "high" }),
          actionProps: action && {
            children: action.label,
            onClick() {
              close(id);
              action.onClick();
            },
          },
        });
      }),
    [add, close],
  );
  return toasts.map((toast) => (
    <Toast.Root key={toast.id} toast={toast} className="notice" swipeDirection={["down", "left", "right"]}>
      <Toast.Content className="line">
        <Toast.Description className="grow" />
        <Toast.Action className="btn plain" />
      </Toast.Content>
    </Toast.Root>
  ));
}
