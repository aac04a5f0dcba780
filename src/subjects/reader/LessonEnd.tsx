import { observer } from "mobx-react-lite";
import { Bear, Button, Card, HanRunText, Ring, topicIcon } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import type { Reader } from "./reader.ts";
import styles from "./ReaderScreen.module.css";

/** After the last line: how much of the text's words is learned, and the way to practise them. */
export const LessonEnd = observer(function LessonEnd({ reader }: { reader: Reader }) {
  const { text, progress } = reader;
  const share = progress?.completion ?? 0;
  const finished = share >= 1;
  return (
    <Card className="stack">
      <div className="line">
        {finished ? (
          <Bear pose="trophy" height={72} />
        ) : (
          <Ring done={share} icon={topicIcon(text.category)} />
        )}
        <div>
          <h2 className="strong">{finished ? "All words learned" : "You have read it all"}</h2>
          <p className="small dim">
            {finished
              ? "On to the next one! These words come back when they are due."
              : "Practice the words of this text to complete it, six at a time."}
          </p>
        </div>
      </div>
      {!finished && reader.wordsLeft.length > 0 && (
        <p className={styles.wordsLeft}>
          <span className="small dim">Still to learn: </span>
          <HanRunText text={reader.wordsLeft.join(" · ")} />
        </p>
      )}
      {text.words.length > 0 && !reader.endsWithPractice && (
        <Button kind={finished ? "quiet" : "main"} icon="barbell" onClick={() => practiseWords(reader)}>
          Practice words
        </Button>
      )}
    </Card>
  );
});

export const practiseWords = ({ text }: Reader) => journeys().startTraining({ textId: text.textId });
