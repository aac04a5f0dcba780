import { observer } from "mobx-react-lite";
import { useEffect, useState } from "react";
import { showInfoDialog } from "../../controls/index.ts";
import { useLearner } from "../../learner/learner.ts";
import { Hint } from "./Hint.tsx";

const permissionNow = () => ("Notification" in window ? Notification.permission : "denied");

/** Browsers ask once. After a "no", only the browser's own settings can allow notices again. */
export const NotificationHints = observer(function NotificationHints() {
  const { account } = useLearner();
  const [permission, setPermission] = useState(permissionNow);
  useEffect(() => {
    // The person may come back from the browser's settings.
    const look = () => setPermission(permissionNow());
    document.addEventListener("visibilitychange", look);
    return () => document.removeEventListener("visibilitychange", look);
  }, []);

  async function allow() {
    if (permission === "default") return setPermission(await Notification.requestPermission());
    // An app on the home screen finds nothing of what the browser keeps: a guest would be nobody there.
    const onIPhone = account.isGuest
      ? "On an iPhone, first create an account, which keeps your progress, then add Vexilo to the home screen and log in there."
      : "On an iPhone, add Vexilo to the home screen first.";
    await showInfoDialog({
      title: "Allow notifications",
      message: `Open the settings of this page in your browser, next to its address, and allow notifications. ${onIPhone}`,
    });
  }

  if (permission === "granted") return null;
  return (
    <Hint onClick={() => void allow()}>
      Notifications are currently disabled on your device. Tap here to open your settings to enable and ensure
      you receive the notifications below
    </Hint>
  );
});
