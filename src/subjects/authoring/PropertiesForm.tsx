import { useId } from "react";
import { Card, DayPick, Row, Select, Switch, topicIcon } from "../../controls/index.ts";
import { useLearner } from "../../learner/learner.ts";
import { LEVEL_CHOICES } from "../../rules/words/hskLevels.ts";
import { type ArticleProperties, CATEGORY_CHOICES, selectableDays } from "./properties.ts";

interface PropertiesFormProps {
  value: ArticleProperties;
  onChange: (changes: Partial<ArticleProperties>) => void;
  /** Texts that exist already have a level, which can be wrong. */
  offersLevel?: boolean;
  /** What is missing, in a sentence. */
  error?: string;
}

const CATEGORY_TILES = CATEGORY_CHOICES.map((choice) => ({ ...choice, icon: topicIcon(choice.value) }));

/** Date, category, dialogue and level of a text. */
export function PropertiesForm({ value, onChange, offersLevel, error }: PropertiesFormProps) {
  const faultId = useId();
  const [from, to] = selectableDays(useLearner().clock.today);
  return (
    <>
      <Card rows>
        <Row title="Date">
          <DayPick
            label="Date"
            value={value.date}
            from={from}
            to={to}
            onChange={(date) => onChange({ date })}
          />
        </Row>
        <Row title="Category">
          <Select
            label="Category"
            hint="Category"
            choices={CATEGORY_TILES}
            value={value.category ?? null}
            faultId={error && !value.category ? faultId : undefined}
            onChange={(category) => onChange({ category })}
          />
        </Row>
        <Row title="Dialogue">
          <Switch
            label="Dialogue"
            on={value.isDialogue}
            onChange={(isDialogue) => onChange({ isDialogue })}
          />
        </Row>
        {offersLevel && (
          <Row title="Article level">
            <Select
              label="Article level"
              hint="Level"
              choices={LEVEL_CHOICES}
              value={LEVEL_CHOICES.find((level) => level.value === value.hskLevel)?.value ?? null}
              onChange={(hskLevel) => onChange({ hskLevel })}
            />
          </Row>
        )}
      </Card>
      <p className="say" id={faultId} role="alert">
        {error}
      </p>
    </>
  );
}
