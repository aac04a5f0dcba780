import "./overlays.css";
import { Toast } from "@base-ui/react/toast";

const notices = Toast.createToastManager();

/** A short sentence at the foot of the screen, for four seconds. `action` offers a way on, such as "Undo". */
export function showNotice(sentence: string, action?: { label: string; onClick: () => void }) {
  notices.add({
    description: sentence,
    timeout: 4000,
    actionProps: action && { children: action.label, onClick: action.onClick },
  });
}

/** Where notices appear. Part of `Look`. */
export const NoticeHost = () => (
  <Toast.Provider toastManager={notices} limit={1}>
    <Toast.Portal>
      <Toast.Viewport className="notices">
        <Notices />
      </Toast.Viewport>
    </Toast.Portal>
  </Toast.Provider>
);

function Notices() {
  return Toast.useToastManager().toasts.map((toast) => (
    <Toast.Root key={toast.id} toast={toast} className="notice" swipeDirection={["down", "left", "right"]}>
      <Toast.Content className="line">
        <Toast.Description className="grow" />
        <Toast.Action className="btn plain" />
      </Toast.Content>
    </Toast.Root>
  ));
}
