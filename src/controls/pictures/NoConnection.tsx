import { Button } from "../buttons/Button.tsx";
import { Empty } from "./Empty.tsx";

interface NoConnectionProps {
  /** What is missing; it comes by itself when the line is back. */
  text?: string;
  /** It is all there is on its page. */
  alone?: boolean;
  /** For people who don't want to wait for that. */
  onRetry?: () => void;
}

/** In place of what nobody can tell at the moment. */
export const NoConnection = ({
  text = "Check your connection and try again.",
  alone,
  onRetry,
}: NoConnectionProps) => (
  <Empty title="No connection" text={text} alone={alone}>
    {onRetry && <Button onClick={onRetry}>Try again</Button>}
  </Empty>
);
