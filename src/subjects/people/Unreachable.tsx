import { Button, Empty } from "../../controls/index.ts";

/** Nobody can tell without a connection. */
export const Unreachable = ({ onRetry }: { onRetry: () => void }) => (
  <Empty title="No connection" text="Check your connection and try again.">
    <Button onClick={onRetry}>Try again</Button>
  </Empty>
);
