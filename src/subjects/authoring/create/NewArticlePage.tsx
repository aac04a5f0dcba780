import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { isCancelled } from "../../../cloud/errors.ts";
import { Columns, Field, Frame, Picture, showAppDialog, showFault } from "../../../controls/index.ts";
import { useBackStep } from "../../../journeys/backStep.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { PageProps } from "../../../journeys/pages.ts";
import { useOnceInView } from "../../../journeys/useOnceInView.ts";
import { useLearner } from "../../../learner/learner.ts";
import { categoryPicture } from "../../../rules/texts/categories.ts";
import { goOnWith } from "../destination.ts";
import { PropertiesForm } from "../PropertiesForm.tsx";
import { SaveDock } from "../SaveDock.tsx";
import { whyNotSaved } from "../saving.ts";
import { tellTokens } from "../tellTokens.ts";
import { newArticle } from "./newArticle.ts";
import styles from "./NewArticlePage.module.css";

/** Where a learner writes or pastes a text to read. */
export const Page = observer(function Page({ parameters }: PageProps) {
  const learner = useLearner();
  const article = learner.use(newArticle);
  const { draft, faults, hasTried, hasContent, isOnItsWay, properties } = article;
  const progress = isOnItsWay ? "thinking" : article.progress;
  const faultTexts = hasTried ? faults : { title: "", text: "", properties: "" };

  const onceInView = useOnceInView();
  const save = async () => {
    // The address of this page is open to guests too.
    if (!(await journeys().needAccount())) return;
    try {
      const saved = await article.save();
      if (!saved) return showFault();
      // Anyone who has gone on typing stays with it.
      if (!article.hasContent) onceInView(() => goOnWith(saved.id, parameters));
      tellTokens(learner, saved.tokens);
    } catch (error) {
      if (isCancelled(error)) return;
      learner.surroundings.reportError("create article", error);
      journeys().tell(whyNotSaved(error));
    }
  };

  const leave = () => {
    if (progress !== "waiting") return journeys().goBack();
    if (!hasContent) {
      // A switch that was only tried is nothing to find again.
      article.discard();
      return journeys().goBack();
    }
    void showAppDialog({
      title: "Article not saved",
      message:
        "The article you have been working on has not yet been saved. Would you like to save the article?",
      icon: "warning",
      dismissible: true,
      primaryLabel: "Yes",
      onPrimary: () => void save(),
      secondaryLabel: "No",
      onSecondary() {
        article.discard();
        journeys().goBack();
      },
    });
  };
  useBackStep(hasContent && progress === "waiting", leave);
  useEffect(() => () => void article.flush(), [article]);

  return (
    <Frame
      title="Create article"
      onBack={leave}
      backIcon="close"
      landscape="foot"
      dock={
        <SaveDock
          progress={progress}
          onSave={() => void save()}
          note={
            isOnItsWay ? "This article is on its way. If you change it now, you make another one." : undefined
          }
        >
          Create article
        </SaveDock>
      }
    >
      <div className={styles.form}>
        <div className={styles.topic} data-chosen={Boolean(draft.category)}>
          <Picture picture={categoryPicture(draft.category ?? "")} size={130} locked={!draft.category} />
        </div>
        <Columns>
          <div className={`stack ${styles.part}`}>
            <Field
              label="Title"
              raised
              chinese
              limit={article.limits.title}
              error={faultTexts.title}
              value={draft.title}
              onChange={(title) => article.change({ title })}
            />
            <Field
              label="Article"
              raised
              chinese
              lines={6}
              limit={article.limits.article}
              error={faultTexts.text}
              value={draft.text}
              onChange={(text) => article.change({ text })}
            />
          </div>
          <div className="stack">
            <PropertiesForm value={properties} error={faultTexts.properties} onChange={article.change} />
          </div>
        </Columns>
      </div>
    </Frame>
  );
});
