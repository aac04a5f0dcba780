import { useState, type ReactNode } from "react";
import { Bear } from "../../../controls/index.ts";
import type { SpokenWord } from "../../../rules/words/wordHere.ts";
import { CoursePart } from "../CoursePart.tsx";
import { LessonText, LessonTitle } from "../LessonText.tsx";
import { Listen } from "../Listen.tsx";
import { StepContinueButton } from "../StepContinueButton.tsx";

interface CourseOpeningProps {
  title: string;
  text: ReactNode;
  word: SpokenWord;
  at: Readonly<Record<"title" | "text" | "word" | "button", number>>;
  /** What is shown of the word. */
  children: ReactNode;
}

/** The first page of a course: what it is about, and a first word to hear. */
export function CourseOpening({ title, text, word, at, children }: CourseOpeningProps) {
  const [isHeard, setIsHeard] = useState(false);
  return (
    <>
      <Bear pose="book" height="var(--picture-size)" />
      <LessonTitle at={at.title}>{title}</LessonTitle>
      <LessonText at={at.text}>{text}</LessonText>
      <CoursePart at={at.word}>
        <Listen spoken={word} onHeard={() => setIsHeard(true)}>
          {children}
        </Listen>
      </CoursePart>
      <StepContinueButton at={at.button} isHeard={isHeard} />
    </>
  );
}
