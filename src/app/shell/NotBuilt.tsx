import { Button, Empty } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";

/** Stands in for every page and section that no subject has plugged in. */
export function NotBuilt({ name, closable = false }: { name: string; closable?: boolean }) {
  return (
    <main className="notice-page">
      <Empty title="Not built yet" text={`“${name}” is still missing in this version.`}>
        {closable && (
          <Button kind="quiet" onClick={() => journeys().goBack()}>
            Back
          </Button>
        )}
      </Empty>
    </main>
  );
}
