import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { Chip, useChineseWriting } from "../../controls/index.ts";
import { useLearner } from "../../learner/learner.ts";
import { wordSounds } from "../../learner/sound/wordSounds.ts";
import { glossAt } from "../../rules/texts/texts.ts";
import { Definitions, MeaningHere, useWordHere, WordPicture } from "../dictionary/index.ts";
import { isDrawn } from "../exercises/index.ts";
import type { Reader } from "./reader.ts";
import styles from "./LineWords.module.css";

/** The sheet has come up by then, and its own short sound is over. */
const FIRST_WORD_AFTER = 500;

interface LineWordCardProps {
  reader: Reader;
  line: number;
  word: string;
  isFirst: boolean;
  isShown: boolean;
}

export const LineWordCard = observer(function LineWordCard({
  reader,
  line,
  word,
  isFirst,
  isShown,
}: LineWordCardProps) {
  const learner = useLearner();
  const { wordIn, writtenHere, lang } = useChineseWriting();
  const isNew = (learner.wordProgress.records.get(word)?.userWordLevel ?? -2) < 0;
  const sentence = reader.text.sentences[line]!;
  // As it is read here, and at once, also when the dictionary has to come first.
  const here = wordIn([sentence], word);
  const written = writtenHere(here);
  const { value: details, knowledge } = useWordHere(here);
  const pinyin = here.pinyin || details?.primary.pinyin;
  const say = () => {
    if (pinyin !== undefined) void learner.use(wordSounds).play(word, pinyin);
  };
  useEffect(() => {
    if (pinyin !== undefined) void learner.use(wordSounds).prepare(word, pinyin);
  }, [learner, word, pinyin]);
  useEffect(() => {
    if (!isShown || pinyin === undefined) return;
    const sounds = learner.use(wordSounds);
    const waiting = setTimeout(() => void sounds.play(word, pinyin), isFirst ? FIRST_WORD_AFTER : 0);
    return () => {
      clearTimeout(waiting);
      sounds.stop();
    };
  }, [learner, word, pinyin, isShown, isFirst]);
  const glosses = sentence.tSimplified.flatMap((other, index) =>
    other === word ? (glossAt(sentence, index) ?? []) : [],
  );
  const meanings = new Map(glosses.map((meaning) => [meaning.text, meaning]));
  // Nobody spends a flower, though both are 花.
  const icon = details?.icon;
  const isPictured = icon && !glosses.some(({ text, isGuess }) => isGuess && !isDrawn(icon, text));
  return (
    <section className={styles.card} inert={!isShown}>
      {isPictured && <WordPicture icon={icon} size={65} />}
      {isNew && <Chip kind="new">New word</Chip>}
      <button
        type="button"
        className={styles.word}
        lang={lang}
        aria-label={`Listen to ${written}`}
        onClick={say}
      >
        {Array.from(written, (character, index) => (
          <ruby key={index}>
            {character}
            <rt>{pinyin?.split(" ")[index]}</rt>
          </ruby>
        ))}
      </button>
      {knowledge !== "loading" &&
        [...meanings].map(([text, meaning]) => (
          <MeaningHere key={text} meaning={meaning} details={details} />
        ))}
      {details && <Definitions details={details} inText />}
    </section>
  );
});
