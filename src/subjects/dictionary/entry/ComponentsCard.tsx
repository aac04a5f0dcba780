import { observer } from "mobx-react-lite";
import { useCallback, useState } from "react";
import {
  Bone,
  Card,
  Collapsible,
  LevelFlag,
  Loading,
  ProgressButton,
  RoundButton,
  useChineseWriting,
} from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { useLearner } from "../../../learner/learner.ts";
import { useAnswer } from "../../../learner/useAnswer.ts";
import { wordRepository } from "../../../learner/words/wordRepository.ts";
import { isListedWord } from "../../../rules/dictionary/index.ts";
import { isEditor } from "../../../rules/records/codes.ts";
import { hereOfEntry } from "../../../rules/words/wordHere.ts";
import type { WordComponent, WordDetails } from "../../../rules/words/words.ts";
import { DefinitionText } from "../definitions/Definition.tsx";
import { ComponentsEditor } from "./componentsEditor.ts";
import css from "./entry.module.css";

interface ComponentsCardProps {
  details: WordDetails;
  /** Administrators may choose the meanings. */
  editable?: boolean;
}

/** The characters of a word, or the parts of a character, each with what it means there. */
export const ComponentsCard = (props: ComponentsCardProps) => (
  // What editors chose comes from the server, a moment after what the phone knows.
  <Components key={JSON.stringify(props.details.components)} {...props} />
);

const Components = observer(function Components({ details, editable }: ComponentsCardProps) {
  const learner = useLearner();
  const [open, setOpen] = useState(true);
  const [editor] = useState(() => {
    const words = learner.use(wordRepository);
    return new ComponentsEditor(details.word, details.components ?? [], {
      ...learner.surroundings,
      details: (word) => words.details(word),
    });
  });
  const levels = useLevels(editor.components);
  if (editor.components.length === 0) return null;
  const mayEdit = editable && isEditor(learner.account.role);
  return (
    <Collapsible
      title="Word components"
      open={open}
      onToggle={() => setOpen(!open)}
      action={
        mayEdit && (
          <RoundButton
            kind="flat"
            icon="pencil-simple"
            label="Edit the components"
            pressed={editor.editing}
            onClick={editor.toggle}
          />
        )
      }
    >
      {open && (
        <div className={css.components}>
          {editor.components.map(
            (component, index) =>
              // Of the T in T恤 there is nothing to tell.
              !/^[\p{Script=Latin}\d]/u.test(component.simplified) && (
                <Component
                  key={index}
                  component={component}
                  level={levels[index]}
                  definition={editor.editing ? editor.chosen[index] : undefined}
                />
              ),
          )}
        </div>
      )}
      {open && editor.editing && <Editor editor={editor} />}
    </Collapsible>
  );
});

/** A component as the learner's texts have it. */
function useWrittenPart() {
  const { toPreferredScript, traditionalOf } = useChineseWriting();
  return ({ simplified, traditional }: WordComponent) =>
    (traditionalOf && traditional) || toPreferredScript(simplified);
}

/** The level of each component, where HSK lists it as it is meant here. */
function useLevels(components: readonly WordComponent[]): readonly (number | undefined)[] {
  const words = useLearner().use(wordRepository);
  const entries = useAnswer(
    useCallback(() => words.entries(components.map(({ simplified }) => simplified)), [words, components]),
  ).value;
  return components.map((component, index) => {
    const entry = entries?.[index];
    return entry && isListedWord(component, entry) ? entry.hskLevel : undefined;
  });
}

const Component = observer(function Component({
  component,
  level,
  definition,
}: {
  component: WordComponent;
  level: number | undefined;
  definition?: string;
}) {
  const { lang } = useChineseWriting();
  const written = useWrittenPart()(component);
  return (
    <button
      type="button"
      className={css.component}
      onClick={() => journeys().openWordEntry(hereOfEntry(component))}
    >
      <b lang={lang}>{written}</b>
      <span>
        <span className="tiny dim">{component.pinyin}</span>
        <span className={css.meaning}>
          <DefinitionText text={definition ?? component.definition} linksOff />
        </span>
        {level !== undefined && <LevelFlag level={level} />}
      </span>
    </button>
  );
});

const Editor = observer(function Editor({ editor }: { editor: ComponentsEditor }) {
  const { components, candidates, chosen } = editor;
  const written = useWrittenPart();
  return (
    <Card className={css.editor}>
      <p>Select the best matching definition for each component</p>
      {!candidates && (
        <Loading>
          <Bone height={90} />
        </Loading>
      )}
      {candidates?.map((offered, index) => (
        <fieldset key={index} className={css.choices}>
          <legend>
            {written(components[index]!)} {components[index]!.pinyin}
          </legend>
          {offered.map((definition) => (
            <button
              key={definition}
              type="button"
              className={`chip wraps ${definition === chosen[index] ? "on" : ""}`}
              aria-pressed={definition === chosen[index]}
              onClick={() => editor.choose(index, definition)}
            >
              <DefinitionText text={definition} linksOff />
            </button>
          ))}
          {offered.length < 2 && <span className="small dim">No other definition is known.</span>}
        </fieldset>
      ))}
      {editor.failed && (
        <p role="alert" className={css.failure}>
          The changes could not be saved. Nothing was changed.
        </p>
      )}
      <ProgressButton
        progress={editor.saving}
        disabled={editor.saving === "waiting" && !editor.hasChanges}
        onClick={() => void editor.save()}
      >
        Save changes
      </ProgressButton>
    </Card>
  );
});
