import { computed } from "mobx";
import { observer } from "mobx-react-lite";
import {
  AnnotatedSentence,
  Bubble,
  Card,
  Face,
  RoundButton,
  useChineseWriting,
} from "../../controls/index.ts";
import { hasHan } from "../../rules/chinese/chineseText.ts";
import { lineOfName, type Speaker } from "../../rules/texts/texts.ts";
import type { ReadLine } from "../../rules/words/wordHere.ts";
import type { Reader } from "./reader.ts";
import { ReadingText } from "./ReadingText.tsx";
import { speakerMeaning } from "./speakerMeaning.ts";
import styles from "./Lines.module.css";

interface LineProps {
  reader: Reader;
  line: number;
}

/**
 * What a speaker says, as a bubble on the speaker's side. Face and name follow the last bubble of a turn, and in
 * large type stand above its first.
 */
export const DialogueTurn = observer(function DialogueTurn({ reader, line }: LineProps) {
  const { sentences, speakers = {} } = reader.text;
  const id = sentences[line]!.speaker;
  const isOther = id !== sentences[1]!.speaker;
  const begins = line === 1 || sentences[line - 1]!.speaker !== id;
  const continues = sentences[line + 1]?.speaker === id && sentences[line + 1] !== undefined;
  const speaker = speakerOf(reader, line);
  return (
    <div
      className={[
        styles.turn,
        isOther && styles.other,
        begins && styles.begins,
        continues && styles.continues,
        Object.values(speakers).some(hasWideName) && styles.wide,
      ]
        .filter(Boolean)
        .join(" ")}
    >
      <div className={styles.who}>
        {(begins || !continues) && speaker && (
          <>
            <Face speaker={speaker} size={44} />
            <Name reader={reader} speaker={speaker} />
          </>
        )}
      </div>
      <Bubble mine={isOther} className={lineStyle(reader, line)}>
        <Text reader={reader} lines={[line]} />
      </Bubble>
    </div>
  );
});

/** 理发师, "Wáng Míng", "Hairdresser": then all bubbles of the text leave more room, and stay in line. */
const hasWideName = ({ simplified, pinyin, translation }: Speaker) =>
  simplified.join("").length > 2 ||
  pinyin.join("").replaceAll(" ", "").length > 7 ||
  /\w{8}/.test(translation);

function lineStyle(reader: Reader, line: number) {
  // Of 200 lines only the one that is asked for is drawn again.
  const isAsked = computed(() => reader.askedLine === line).get();
  return [styles.line, reader.style.showsTranslation && styles.translated, isAsked && styles.covered]
    .filter(Boolean)
    .join(" ");
}

interface PassageProps {
  reader: Reader;
  lines: readonly number[];
}

/**
 * A line of an article, or a whole paragraph of it in reading mode. Where somebody else speaks, the name comes
 * first.
 */
export const Passage = observer(function Passage({ reader, lines }: PassageProps) {
  const [first = 0] = lines;
  const { sentences } = reader.text;
  const speaker =
    sentences[first]!.speaker === sentences[first - 1]?.speaker ? undefined : speakerOf(reader, first);
  return (
    <Card className={lineStyle(reader, first)}>
      {speaker && <Name reader={reader} speaker={speaker} />}
      <Text reader={reader} lines={lines} />
    </Card>
  );
});

function speakerOf({ text: { sentences, speakers = {} } }: Reader, line: number): Speaker | undefined {
  const id = sentences[line]!.speaker;
  return id === undefined ? undefined : speakers[id];
}

/**
 * Character by character: lines may end after each. They look as they do in their words: 板 stays as it is, but 老板 is
 * 老闆.
 */
function useCharactersOf(speaker: Speaker): ReadLine {
  const { writtenLine } = useChineseWriting();
  const name = lineOfName(speaker);
  const characters = Array.from(name.tSimplified.join(""));
  const syllables = name.tPinyin.join(" ").split(" ");
  if (characters.length !== syllables.length) return name;
  const written = Array.from(writtenLine(name).join(""));
  return { tSimplified: characters, tPinyin: syllables, tTraditional: written };
}

const Name = observer(function Name({ reader, speaker }: { reader: Reader; speaker: Speaker }) {
  const meaning = speakerMeaning(speaker, reader.style.showsPinyin);
  const line = useCharactersOf(speaker);
  const name = speaker.simplified.join("");
  // In the large type of characters "Sebastian" would break within the word.
  if (!hasHan(name)) return <b className={`tiny ${styles.name}`}>{name}</b>;
  return (
    <div className={styles.name}>
      <AnnotatedSentence line={line} size="in-card" scale={0.7} showPinyin={reader.style.showsPinyin} />
      {reader.style.showsTranslation && meaning && <p className={`tiny dim ${styles.meaning}`}>{meaning}</p>}
    </div>
  );
});

/** A tap beside the words plays the text, as the button does. */
const Text = observer(function Text({ reader, lines }: PassageProps) {
  const [line = 0] = lines;
  return (
    <>
      <ReadingText reader={reader} lines={lines} />
      <span className={styles.tools}>
        {lines.length === 1 && reader.cards.wordsOf(line).length > 0 && (
          <RoundButton
            kind="plain"
            icon="cards"
            label="Words of this line"
            className={styles.tool}
            onClick={() => reader.cards.show(line)}
          />
        )}
        <RoundButton
          kind="plain"
          icon="speaker-high"
          label={lines.length === 1 ? "Play this line" : "Play this paragraph"}
          className={`${styles.tool} ${styles.play}`}
          onClick={() => void reader.play(lines)}
        />
      </span>
    </>
  );
});
