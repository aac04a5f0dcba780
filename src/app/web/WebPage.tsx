import { Button, Empty, Page as Frame, RoundButton } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import type { PageProps } from "../../journeys/pages.ts";
import styles from "./WebPage.module.css";

/** A page of the web inside the app: own ones such as the terms, or another site's. */
export function Page({ parameters }: PageProps) {
  const address = webAddress(parameters.address ?? "");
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

/** Only what a browser shows as a page: an address can come from a text or a link. */
function webAddress(text: string): URL | undefined {
  const address = URL.canParse(text, window.location.origin)
    ? new URL(text, window.location.origin)
    : undefined;
  return address && /^https?:$/.test(address.protocol) ? address : undefined;
}
