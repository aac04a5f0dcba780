import { useEffect, useEffectEvent } from "react";
import { callAccount } from "../../cloud/account.ts";
import { Bear, Button, Empty, TakesLong } from "../../controls/index.ts";
import { ask } from "../../learner/asking.ts";

/** Set when the app is built. */
const SUPPORT_EMAIL: string | undefined = import.meta.env.VITE_SUPPORT_EMAIL;

/** While stores open. It looks like the page that index.html shows before any code runs. */
export const StartingPage = ({ onRetry }: { onRetry: () => void }) => (
  <div className="splash">
    <div role="status" aria-label="Vexilo is starting">
      <Bear pose="sitting" />
    </div>
    <TakesLong onRetry={onRetry} />
  </div>
);

interface TroubleProps {
  title: string;
  text: string;
  onRetry: () => void;
}

/** The app can't start: says why and offers a way on. */
const Trouble = ({ title, text, onRetry }: TroubleProps) => (
  <main className="notice-page">
    <Empty title={title} text={text}>
      {SUPPORT_EMAIL && (
        <p className="contact">
          If this persists and your connection is fine, then please contact us at{" "}
          <a href={`mailto:${SUPPORT_EMAIL}?subject=Unable%20to%20load%20application`}>{SUPPORT_EMAIL}</a>
        </p>
      )}
      <Button onClick={onRetry}>Try again</Button>
    </Empty>
  </main>
);

export function NoConnectionPage({ onRetry }: { onRetry: () => void }) {
  const start = useEffectEvent(onRetry);
  useEffect(() => {
    const gone = new AbortController();
    void ask(() => callAccount("current", null), { until: gone.signal }).then(start, start);
    return () => gone.abort();
  }, []);
  return (
    <Trouble
      title="Seems we lost internet"
      text="Vexilo needs an internet connection to work. Please check your connection and try again 📡"
      onRetry={onRetry}
    />
  );
}

export const StartFailedPage = ({ onRetry }: { onRetry: () => void }) => (
  <Trouble
    title="Vexilo could not start"
    text="Something that it needs could not be opened on this device. Your progress is safe. Check that there is free space, then try again."
    onRetry={onRetry}
  />
);

/** Browsers give storage that can be encrypted, a microphone and notices only to addresses with HTTPS. */
export function InsecurePage({ address }: { address: URL }) {
  const secure = new URL(address);
  secure.protocol = "https:";
  return (
    <main className="notice-page">
      <Empty
        title="This address needs HTTPS"
        text="Browsers let Vexilo keep your progress and hear you speak only over a secure connection. On the computer that runs Vexilo, “localhost” works too."
        bear="sitting"
      >
        <Button href={secure.href}>Open with HTTPS</Button>
      </Empty>
    </main>
  );
}
