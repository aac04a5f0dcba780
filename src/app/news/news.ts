/*
 * Holds the lists of features and fixes, each entry tagged with a build number, and picks from
 * them what is newer than the build somebody has seen. `newsSince` puts both lists through the
 * same strict comparison, splits the labels off the feature titles and gives undefined when
 * nothing remains, so a caller has to check before opening a sheet. Nothing is sorted: entries
 * come out in the order in which they stand here.
 */
import type { IconName } from "../../controls/index.ts";

/**
 * An entry as it is written in the list. `newsSince` hands out another shape, with the labels
 * moved from the title into an array. What remains of the title is a React key in `NewsSheet`, so
 * no two features may share it.
 */
interface Feature {
  /** Words in brackets stand as labels beside the title: "[New] Awards". */
  readonly title: string;
  readonly description: string;
  readonly icon: IconName;
  /**
   * Shown to those whose last seen build is lower. An entry with 187 reaches somebody who was at
   * 186, but nobody who has already seen 187.
   */
  readonly build: number;
}

/** What each version has brought, newest first: add yours on top, under the build of its version. */
const FEATURES: readonly Feature[] = [
  {
    title: "Learning path",
    description:
      "Always a next lesson, chosen for the words that you still have to learn. New lessons are waiting.",
    icon: "path",
    build: 2000,
  },
  {
    title: "Writing",
    description: "Write characters with your finger: each stroke is checked as you lift it.",
    icon: "pencil-line",
    build: 2000,
  },
  {
    title: "Your own texts",
    description:
      "Write or paste a Chinese text, and read it a moment later with pinyin, sound and exercises.",
    icon: "note-pencil",
    build: 2000,
  },
  {
    title: "Friends & families",
    description:
      "Follow your friends, send each other texts and profiles by link, and learn together as a family.",
    icon: "users-three",
    build: 2000,
  },
  {
    title: "Speaking",
    description: "Say words and sentences aloud, and see how well each character was said.",
    icon: "microphone",
    build: 2000,
  },
  {
    title: "Edge-to-Edge",
    description:
      "Enjoy a fully immersive view on Android with our new edge-to-edge layout that maximizes screen space for distraction-free learning.",
    icon: "device-mobile",
    build: 187,
  },
  {
    title: "Modes",
    description:
      "We have introduced two new modes for dialogues and articles: 'Interactive' and 'Reading'. Choose the mode that best fits your learning style.",
    icon: "book-open-text",
    build: 185,
  },
  {
    title: "Profiles",
    description:
      "View your personal progress and achievements with our new user profiles. You can also explore other users' profiles to see their streaks, word counts, and more.",
    icon: "user-circle",
    build: 185,
  },
  {
    title: "Awards",
    description:
      "Earn awards by completing tasks or reaching milestones, and proudly display them on your profile.",
    icon: "medal",
    build: 185,
  },
  {
    title: "Comparisons",
    description:
      "Compare your progress with other users based on metrics like streaks, words studied, and more.",
    icon: "ranking",
    build: 185,
  },
  {
    title: "Design",
    description:
      "Experience a fresh, intuitive design across the entire app with a cleaner layout, new icons, and engaging animations for a better user experience.",
    icon: "paint-brush",
    build: 185,
  },
  {
    title: "Background Audio",
    description:
      "Enjoy background audio playback for articles so you can keep listening while multitasking. Use your device's native Android controls to pause or play audio.",
    icon: "headphones",
    build: 185,
  },
  {
    title: "Full Lesson Playback",
    description:
      "Responding to popular demand, we've enhanced full lesson playback for dialogues and articles. Enjoy complete playback and improved controls in both Interactive and Reading modes.",
    icon: "play",
    build: 185,
  },
  {
    title: "Feedback Portal",
    description:
      "Our redesigned Feedback Portal makes it easier to view and manage your feedback and reported issues. Resolved items are now archived for a cleaner overview.",
    icon: "chat-teardrop-text",
    build: 185,
  },
  {
    title: "Tablets & Small Screens",
    description:
      "Enjoy an optimized experience on both tablets and small screens with improved layouts and font sizes designed for all devices.",
    icon: "shapes",
    build: 185,
  },
];

/**
 * Pairs of text and build, under the same rule as the features. The text is the React key in
 * `NewsSheet`, so each may stand here only once.
 */
const FIXES: readonly (readonly [text: string, build: number])[] = [
  ["Links and notifications lead to the page they speak of, also when you have to sign in first", 2000],
  [
    "Background improved in sentence translation exercises, as it was too vague to be readable in some light conditions",
    187,
  ],
  ["Word audio does not play when tapped in exercises for traditional Chinese characters", 187],
  ["Exercise answer panel sometimes not showing which word is selected", 187],
  ["Specific characters and character animations fail to display and load animation", 187],
  ["User uploaded images or social images not showing correctly in user friend search lists", 187],
  ["Fixed spacing issues on the word details screens", 187],
  ["Dialogue progress is now retained after completing an exercise session", 185],
  ["Translation selection exercises now correctly validate selected answers", 185],
];

/**
 * Captures what stands between the brackets. The g flag is required: `matchAll` throws without it,
 * and `replace` would remove only the first label.
 */
const LABEL = /\[([^\]]*)\]/g;

/** What is new to somebody who has seen this build; undefined when nothing is. */
export function newsSince(lastSeenBuild: number) {
  // "[New] Awards" becomes the title "Awards" with the labels ["New"]; the trim takes away the
  // space that the label leaves behind. A title without brackets gets an empty array, which
  // `NewsSheet` can map without a check. For the seen build 186 six features remain: five of build
  // 2000 and one of 187.
  const features = FEATURES.filter(({ build }) => build > lastSeenBuild).map(({ title, ...feature }) => ({
    ...feature,
    title: title.replace(LABEL, "").trim(),
    labels: [...title.matchAll(LABEL)].map(([, label]) => label!),
  }));
  // An empty array drops the entry and an array of one keeps its text, so filtering and unpacking
  // happen in one pass. For 186 seven texts remain, for 187 one.
  const fixes = FIXES.flatMap(([text, build]) => (build > lastSeenBuild ? [text] : []));
  // One list may be empty while the other is not: `NewsSheet` leaves out the heading of the fixes
  // when there are none.
  return features.length + fixes.length > 0 ? { features, fixes } : undefined;
}
/**
 * Derived from the function, so a field added there reaches the sheet's props by itself. Undefined
 * is taken out: a sheet is only made when there is news.
 */
export type News = NonNullable<ReturnType<typeof newsSince>>;
