import { useEffect, useRef, useState } from "react";
import { Button, Empty, NoConnection, Frame, RoundButton } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import type { PageProps } from "../../journeys/pages.ts";
import { ownPage } from "../../journeys/webPages.ts";
import { phoneIsOffline } from "../../learner/cloud/phoneIsOffline.ts";
import styles from "./WebPage.module.css";

/** As the app looks, whatever the phone prefers: `text.css` reads it from the address. */
function inTheme(address: URL) {
  const { colorScheme } = getComputedStyle(document.documentElement);
  const themed = new URL(address);
  if (themed.hash === "" && !colorScheme.includes(" ")) themed.hash = colorScheme;
  return themed.href;
}

/** A line that can be had later. */
function useConnection() {
  const [isThere, setIsThere] = useState(!phoneIsOffline());
  const look = () => setIsThere(!phoneIsOffline());
  useEffect(() => {
    window.addEventListener("online", look);
    return () => window.removeEventListener("online", look);
  }, []);
  return { isThere, look };
}

/**
 * Links within the page are steps of the browser, too. It says how many there are in all, but not where one stands: a
 * page that comes without a new step was gone back to.
 */
function useStepsInside() {
  const steps = useRef({ inside: 0, all: 0 });
  const note = () => {
    const { inside, all } = steps.current;
    const now = history.length;
    steps.current = { inside: all === 0 ? 0 : Math.max(0, inside + (now > all ? 1 : -1)), all: now };
  };
  return { steps, note };
}

/** A page of our own inside the app, such as the terms. */
export function Page({ parameters }: PageProps) {
  const address = ownPage(parameters.address ?? "", window.location.origin);
  const connection = useConnection();
  const { steps, note } = useStepsInside();
  const back = () => journeys().goBackOver(steps.current.inside);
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
      {connection.isThere ? (
        // Without "allow-same-origin" even an own page can't reach what the app keeps.
        <iframe
          src={inTheme(address)}
          title={parameters.title ?? address.host}
          sandbox="allow-scripts allow-popups allow-forms"
          referrerPolicy="no-referrer"
          onLoad={note}
        />
      ) : (
        <NoConnection text="This page can be read online." onRetry={connection.look} />
      )}
    </Frame>
  );
}
