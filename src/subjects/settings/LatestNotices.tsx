import { observer } from "mobx-react-lite";
import { useState } from "react";
import { Bone, Button, Card, Empty, Loading, Row, Sheet, Waiting } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import { latestNotices } from "../../learner/latestNotices.ts";
import { useLearner } from "../../learner/learner.ts";
import { dayText } from "../../rules/calendar.ts";

/** Notices pass by quickly, or come while the phone lies elsewhere: here they can be read again. */
export const LatestNotices = observer(function LatestNotices() {
  const [open, setOpen] = useState(false);
  const latest = useLearner().use(latestNotices).value?.latest;
  const close = () => setOpen(false);
  return (
    <>
      <Button kind="quiet" short onClick={() => setOpen(true)}>
        Latest notifications
      </Button>
      <Sheet open={open} onClose={close} title="Latest notifications">
        {!latest ? (
          <Waiting>
            <Loading>
              <Bone height={200} />
            </Loading>
          </Waiting>
        ) : latest.length === 0 ? (
          <Empty title="Nothing yet" text="Reminders and news for you will stay here for a while." />
        ) : (
          <Card rows>
            {latest.map(({ title, body, address, date }) => (
              <Row
                key={date}
                title={title}
                note={body}
                value={dayText(date, "d MMM")}
                onClick={() => {
                  close();
                  journeys().openAddress(address);
                }}
              />
            ))}
          </Card>
        )}
      </Sheet>
    </>
  );
});
