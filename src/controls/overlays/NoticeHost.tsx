import "./overlays.css";
import { Toast } from "@base-ui/react/toast";
import { useEffect, useRef } from "react";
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

/** Two lines of words, in pixels. */
const USUAL_HEIGHT = 80;

/**
 * Notices stand at the foot, but never over what people use: there they come below the head. In a chat the latest answer
 * is at the foot, in an exercise the choices; elsewhere it may be a second row of tools, or what was just `tapped`.
 */
function isFootNeeded(tapped: Element | null) {
  if ([...document.querySelectorAll(".input-bar.message, .progress-head, .open-behind")].some(isInView))
    return true;
  const { bottom } = document.querySelector(".notices")!.getBoundingClientRect();
  const isCovered = (element: Element) => {
    const place = element.getBoundingClientRect();
    return isInView(element) && place.top < bottom && place.bottom > bottom - USUAL_HEIGHT;
  };
  const tools = document.querySelectorAll(":is(.dock, .above-tabs, .input-bar) :is(button, a, input)");
  return [...tools, ...(tapped ? [tapped] : [])].some(isCovered);
}

/** Safari gives no button the focus that was tapped. */
function useTapped() {
  const tapped = useRef<Element>(null);
  useEffect(() => {
    const note = ({ target }: Event) => (tapped.current = (target as Element).closest("button, a, label"));
    document.addEventListener("click", note, { capture: true });
    return () => document.removeEventListener("click", note, { capture: true });
  }, []);
  return tapped;
}

function Notices() {
  const { toasts, add, close } = Toast.useToastManager();
  const tapped = useTapped();
  useEffect(
    () =>
      notices.serve(({ sentence, action }) => {
        const id = add({
          description: sentence,
          ...(isFootNeeded(tapped.current) && { type: "high" }),
          actionProps: action && {
            children: action.label,
            onClick() {
              close(id);
              action.onClick();
            },
          },
        });
      }),
    [add, close, tapped],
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
