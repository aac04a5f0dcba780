import { observer } from "mobx-react-lite";
import { Button, Frame } from "../../controls/index.ts";
import { findFriends } from "../../journeys/findFriends.ts";
import { useLearner } from "../../learner/learner.ts";
import { openText } from "./opening.ts";
import { TextList } from "./TextList.tsx";
import styles from "./SharedSection.module.css";

const WHERE_FROM = "Articles shared by your friends or teachers will show up here";

export const Section = observer(function Section() {
  const { shared } = useLearner().textLists;
  return (
    <Frame landscape="foot">
      <TextList
        entries={shared}
        onOpen={openText}
        showLevel
        empty={{
          title: "No shared articles yet",
          text: WHERE_FROM,
          below: <Button onClick={() => void findFriends()}>Find friends</Button>,
        }}
      />
      {shared && shared.length > 0 && (
        <div className={styles.more}>
          <p>{WHERE_FROM}</p>
          <Button kind="quiet" onClick={() => void findFriends()}>
            Find friends
          </Button>
        </div>
      )}
    </Frame>
  );
});
