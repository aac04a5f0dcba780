import { useEffect, useState } from "react";
import { flushSync } from "react-dom";
import { Empty, Frame, ProgressHead, prefersReducedMotion, showTop } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import type { PageProps } from "../../journeys/pages.ts";
import { useLearner, type Learner } from "../../learner/learner.ts";
import { wordSounds } from "../../learner/sound/wordSounds.ts";
import { wordRepository } from "../../learner/words/wordRepository.ts";
import { COURSES, type Course } from "./courses.tsx";
import { GoOnContext } from "./StepContinueButton.tsx";
import css from "./CoursePage.module.css";

export function Page({ parameters }: PageProps) {
  const { course: id = "" } = parameters;
  const course = COURSES[id];
  if (course) return <CoursePlayer id={id} course={course} />;
  return (
    <Frame onBack={journeys().goBack} landscape="foot">
      <Empty alone title="No lesson found" />
    </Frame>
  );
}

/** One page after the other, forward only. */
function CoursePlayer({ id, course }: { id: string; course: Course }) {
  const learner = useLearner();
  const [index, setIndex] = useReloadedIndex(id, course.pages.length);
  useEffect(() => void fetchAhead(learner, course), [learner, course]);
  useEffect(() => {
    const sounds = learner.use(wordSounds);
    return () => sounds.stop();
  }, [learner, index]);

  const goOn = () => {
    if (index === course.pages.length - 1) journeys().goBack();
    else crossFade(() => setIndex(index + 1));
  };
  return (
    <Frame landscape="foot" className={css.course}>
      <ProgressHead
        done={(index + 1) / course.pages.length}
        label="Progress of this course"
        onClose={journeys().goBack}
      />
      <GoOnContext value={goOn}>
        <div key={index} ref={showTop} className={css.page}>
          {course.pages[index]}
        </div>
      </GoOnContext>
    </Frame>
  );
}

const KEPT_PLACE = "vexilo.course";

/** A reload shows the same page again. Anyone who leaves the course begins at the first next time. */
function useReloadedIndex(id: string, pages: number) {
  const [index, setIndex] = useState(() => {
    const [course, kept] = (sessionStorage.getItem(KEPT_PLACE) ?? "").split(" ");
    return course === id ? Math.min(Number(kept), pages - 1) : 0;
  });
  useEffect(() => {
    sessionStorage.setItem(KEPT_PLACE, `${id} ${index}`);
    // A reload doesn't come by here, and below a word that was tapped the course is still there.
    return () => {
      if (!document.querySelector(`.${css.course}`)) sessionStorage.removeItem(KEPT_PLACE);
    };
  }, [id, index]);
  return [index, setIndex] as const;
}

function crossFade(change: () => void) {
  // Older browsers change at once.
  if (!("startViewTransition" in document) || prefersReducedMotion()) return change();
  const fading = document.startViewTransition(() => flushSync(change));
  // A page in the background doesn't fade. It changes all the same.
  fading.ready.catch(() => {});
}

/** What the course needs until its end, which may be in a tunnel. Nothing waits for it. */
async function fetchAhead(learner: Learner, { words, characters }: Course) {
  const sounds = learner.use(wordSounds);
  const repository = learner.use(wordRepository);
  const { ask } = learner.surroundings;
  for (const character of characters) void ask(() => repository.strokes(character));
  for (const { word, pinyin } of words) await sounds.prepare(word, pinyin);
  // For taps on a character.
  for (const { word } of words) await ask(() => repository.complete(word));
}
