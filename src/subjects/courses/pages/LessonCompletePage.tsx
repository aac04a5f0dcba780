import { useEffect } from "react";
import { Bear, Confetti } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { MOMENTS, useMoment } from "../courseMoments.ts";
import { CoursePart } from "../CoursePart.tsx";
import { HighlightedText, LessonText, LessonTitle } from "../LessonText.tsx";
import { StepContinueButton } from "../StepContinueButton.tsx";

interface LessonCompletePageProps {
  /** The id under which the learning path knows the course. */
  course: string;
  /** Goes on after "Congratulations". */
  sentence: string;
  text: string;
  button: string;
}

/** The course is done as soon as this page shows, whatever is tapped on it. */
export function LessonCompletePage({ course, sentence, text, button }: LessonCompletePageProps) {
  const { textProgress, days, surroundings } = useLearner();
  const at = MOMENTS.complete;
  const celebrates = useMoment(at.title);
  useEffect(() => {
    if (textProgress.records.get(course)?.completion === 1) return;
    const text = { textId: course, hskLevel: 1, learningTextType: "intro" } as const;
    const done = { completion: 1, completedDate: surroundings.now() };
    textProgress.change(text, { ...done, learningTextType: "intro", read: true });
    days.noteText({ ...text, ...done });
  }, [textProgress, days, surroundings, course]);
  return (
    <>
      <LessonTitle plain at={at.title}>
        <HighlightedText>Congratulations</HighlightedText> {sentence}
      </LessonTitle>
      <CoursePart above at={at.bear}>
        <Bear pose="trophy" height="var(--picture-size)" />
      </CoursePart>
      <LessonText at={at.text}>{text}</LessonText>
      {celebrates && <Confetti />}
      <StepContinueButton at={at.button}>{button}</StepContinueButton>
    </>
  );
}
