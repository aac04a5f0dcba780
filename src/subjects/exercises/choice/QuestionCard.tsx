import { Card, takeFocus, Tile, useArrowKeys, type AnswerState } from "../../../controls/index.ts";
import { noHan } from "../../../rules/chinese/chineseText.ts";
import { choose, type Choosing } from "./choosing.ts";

interface QuestionCardProps {
  question: string;
  choosing: Choosing;
  onChange: (choosing: Choosing) => void;
}

const isChinese = (text: string) => !noHan(text);

/** A question with a few answers. Who shows it keeps the answer and decides when it is checked. */
export function QuestionCard({ question, choosing, onChange }: QuestionCardProps) {
  const keys = useArrowKeys<HTMLFieldSetElement>();
  return (
    <Card>
      <fieldset {...keys} className="stack" disabled={choosing.checked}>
        <legend
          ref={takeFocus}
          className={isChinese(question) ? "zh card-size" : "strong"}
          lang={isChinese(question) ? "zh-Hans" : undefined}
        >
          {question}
        </legend>
        {choosing.options.map((option, index) => (
          <Tile
            key={option}
            chinese={isChinese(option)}
            state={stateOf(choosing, index)}
            onClick={() => onChange(choose(choosing, index))}
          >
            {option}
          </Tile>
        ))}
      </fieldset>
    </Card>
  );
}

function stateOf({ checked, chosen, right }: Choosing, index: number): AnswerState {
  if (!checked) return chosen === index ? "on" : "rest";
  if (index === right) return "right";
  return chosen === index ? "wrong" : "off";
}
