import { Button, Empty, Frame } from "../../controls/index.ts";
import { startOver } from "./startOver.ts";

/** Something needed could not be fetched, or a page broke. Starting again is safe: nothing unsaved is lost. */
export const FailedPage = ({ onClose }: { onClose?: () => void }) => (
  <Frame onBack={onClose} backIcon="close">
    <div className="notice-page">
      <Empty alone title="This page could not be opened" text="Check your connection and try again.">
        <Button onClick={() => void startOver()}>Try again</Button>
      </Empty>
    </div>
  </Frame>
);
