import { Button, Empty, Page as Frame, RoundButton } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import type { PageProps } from "../../journeys/pages.ts";
import { ownPage } from "../../journeys/webPages.ts";
import styles from "./WebPage.module.css";

/** A page of our own inside the app, such as the terms. */
export function Page({ parameters }: PageProps) {
  const address = ownPage(parameters.address ?? "", window.location.origin);
  const back = () => journeys().goBack();
  if (!address) {
    return (
      <Frame onBack={back}>
        <Empty title="This address can't be opened">
          <Button kind="quiet" onClick={back}>
            Back
          </Button>
        </Empty>
      </Frame>
    );
  }
  return (
    <Frame
      className={styles.page}
      title={parameters.title ?? address.host}
      onBack={back}
      backIcon="close"
      actions={
        <RoundButton
          icon="arrow-square-out"
          label="Open in the browser"
          onClick={() => window.open(address, "_blank", "noopener")}
        />
      }
    >
      {/* Without "allow-same-origin" even an own page can't reach what the app keeps. */}
      <iframe
        src={address.href}
        title={parameters.title ?? address.host}
        sandbox="allow-scripts allow-popups allow-forms"
        referrerPolicy="no-referrer"
      />
    </Frame>
  );
}
