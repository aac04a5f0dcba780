import { observer } from "mobx-react-lite";
import { Button, Card, Row } from "../controls/index.ts";
import { useLearner } from "../data/learner.ts";
import { journeys } from "../journeys/journeys.ts";

export const AccountCard = observer(function AccountCard() {
  const { account } = useLearner();
  const hasPassword = account.signInWith.includes("password");
  return (
    <Card rows>
      <Row icon="user" title="Name" value={account.displayName ?? ""} />
      <Row icon="envelope" title="Email" value={account.email ?? "No email provided"} />
      {hasPassword && <Row icon="lock-simple" title="Password" value="******" />}
      <Button kind="quiet" short onClick={() => journeys().openPage("6v4f")}>
        Family
      </Button>
    </Card>
  );
});
