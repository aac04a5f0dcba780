import {
  Card,
  HanRunText,
  takeFocus,
  Tile,
  useArrowKeys,
  useChineseWriting,
  type AnswerState,
} from "../../../controls/index.ts";
import { noHan } from "../../../rules/chinese/chineseText.ts";
import { choose, type Choosing } from "./choosing.ts";

interface QuestionCardProps {
  /** In the learner's script. */
  question: string;
  choosing: Choosing;
  onChange: (choosing: Choosing) => void;
}

/** A question with a few answers. Who shows it keeps the answer and decides when it is checked. */
export function QuestionCard({ question, choosing, onChange }: QuestionCardProps) {
  const keys = useArrowKeys<HTMLFieldSetElement>();
  const { toPreferredScript } = useChineseWriting();
  return (
    <Card>
      <fieldset {...keys} className="stack" disabled={choosing.checked}>
        <legend ref={takeFocus} className="strong">
          <HanRunText text={question} />
        </legend>
        {choosing.options.map((option, index) => (
          <Tile
            key={option}
            chinese={!noHan(option)}
            state={stateOf(choosing, index)}
            onClick={() => onChange(choose(choosing, index))}
          >
            {toPreferredScript(option)}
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
