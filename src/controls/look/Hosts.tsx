import { useEffect } from "react";
import { AppDialogHost } from "../overlays/AppDialogHost.tsx";
import { NoticeHost } from "../overlays/NoticeHost.tsx";
import { serveUnasked } from "../overlays/unasked.ts";
import { GuidedTourHost } from "../tour/GuidedTourHost.tsx";

/** Where dialogs, notices and tours appear that code asks for from anywhere. Nobody needs them for the first paint. */
export function Hosts() {
  useEffect(serveUnasked, []);
  return (
    <>
      <AppDialogHost />
      <NoticeHost />
      <GuidedTourHost />
    </>
  );
}
