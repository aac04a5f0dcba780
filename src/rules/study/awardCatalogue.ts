/** The awards and their texts. "{req_value}" stands for what a level asks for. */

import { categoryPicture, type Category } from "../texts/categories.ts";
import { landmarkPicture, levelName } from "../words/hskLevels.ts";

/**
 * One drawing for each of the five awards written out by hand in `AWARDS`. The awards built from
 * the tables carry a picture number instead, so a consumer has to tell the two apart by `typeof
 * picture`.
 */
export type AwardDrawing =
  | "horizonHunter"
  | "masterOfReading"
  | "passionateExplorer"
  | "streakChampion"
  | "timeTitan";

/**
 * The group of an award doesn't follow from its kind of condition alone. "category" holds the
 * topic awards and also the two that count articles of any topic or the number of topics.
 * "landmark" holds what is built from the learning path, and "personal" holds levels finished,
 * hours and streaks.
 */
export type AwardCollection = "category" | "landmark" | "personal";

/**
 * What one level of an award asks for, told apart by `condition`. Only "articles" has a
 * `category`, and only "steps" has `hsk` and `section` in place of a `value`. Code that wants a
 * number for "{req_value}" must therefore narrow first: a "steps" condition has none, and the
 * landmark texts don't contain the placeholder.
 */
export type LevelCondition =
  /** "all": whatever they are about; "topic": how many topics they are about. */
  | {
      readonly condition: "articles";
      /**
       * Decides what `value` counts. With "food" and 5 it is five articles about food, with "all"
       * and 10 ten articles about anything, and with "topic" and 5 articles about five different
       * topics.
       */
      readonly category: Category | "all" | "topic";
      readonly value: number;
    }
  /** All lessons in a section of the learning path. */
  | { readonly condition: "steps"; readonly hsk: number; readonly section: number }
  /** HSK levels finished, hours, days in a row. */
  | { readonly condition: "levels_up" | "time" | "streak"; readonly value: number };

/**
 * One entry of `AWARDS`, with its texts and the conditions of its levels. It holds no progress of
 * a learner, only what is the same for everybody. Texts may contain "{req_value}" literally;
 * nothing here fills it in, so whoever shows `description`, `congratsMessage` or `popupMessage`
 * has to put in the value of the level concerned.
 */
export interface Award {
  /**
   * A number written as text, unique across the list but not the place in it. "0" is the count of
   * all articles, "1" to "22" are the topics, "23" to "66" the landmarks, and "67" to "70" the
   * remaining awards written by hand. "69" stands right after "22", so look an award up by its id
   * and never by its index.
   */
  readonly id: string;
  readonly collection: AwardCollection;
  /**
   * Holds the plain English name as it stands in the tables, for instance "Great Wall".
   */
  readonly nameTranslation: string;
  /** A number of the picture table, or a drawing that only awards have. */
  readonly picture: number | AwardDrawing;
  /** How to reach a level. */
  readonly description: string;
  /** Shown when a level is reached. */
  readonly congratsMessage: string;
  /** More of that. Its first line is a title. */
  readonly popupMessage?: string;
  /**
   * One entry for each level, from the easiest up: the first condition belongs to the first level.
   * Landmark awards have exactly one, since a section is either finished or not. Topic awards have
   * six, and the streak award has ten.
   */
  readonly levelsConditions: readonly LevelCondition[];
}

/** Name, topic and praise, in the order of their ids from "1". */
const TOPIC_AWARDS = [
  [
    "Chatter Box",
    "daily conversation",
    "Your words flow like melodies—daily conversation bends to your charm!",
  ],
  [
    "Business Insight Seeker",
    "business",
    "You navigate the world of commerce with keen insight—your business acumen illuminates every strategy!",
  ],
  [
    "Fitness Warrior",
    "sports & fitness",
    "You’ve conquered the field of fitness—your warrior spirit fuels every stride to triumph!",
  ],
  [
    "Hollywood Executive",
    "entertainment",
    "Lights, camera, action! You orchestrate entertainment like a true Hollywood Executive—standing ovation!",
  ],
  [
    "Tech-Savvy Learner",
    "technology",
    "With every tech twist and turn, you innovate and inspire—technology is your playground!",
  ],
  [
    "Wealth Wizard",
    "finance",
    "You’ve unlocked the secrets of finance—your wizardry transforms numbers into wealth!",
  ],
  [
    "Curious Gourmet",
    "food",
    "Your appetite for discovery savors every flavor—Curious Gourmet, you feast on both taste and knowledge!",
  ],
  [
    "Game Master",
    "games",
    "You wield strategy and skill like a true Game Master—victory bows to your intellect!",
  ],
  [
    "Wellness Pursuer",
    "health",
    "You’ve charted a path to peak wellness—your dedication to health rewards your life richly!",
  ],
  [
    "House Encyclopedia",
    "home",
    "You’ve unlocked the secrets of home living—your House Encyclopedia empowers every cozy corner!",
  ],
  [
    "Career Achievement Advocate",
    "jobs & education",
    "You pave the way for success—your dedication to jobs & education opens doors to endless opportunity!",
  ],
  [
    "Headline Hunter",
    "news",
    "Your quest for news sharpens your edge—Headline Hunter, you stay informed and ahead of the curve!",
  ],
  [
    "Insight Observer",
    "society",
    "You see beyond the obvious—your insights into society foster deeper understanding and connection!",
  ],
  [
    "Wildlife Guardian",
    "animals",
    "You champion the call of the wild—your passion protects creatures great and small!",
  ],
  [
    "Science Prodigy",
    "science",
    "You illuminate the mysteries of science—your prodigious mind turns questions into discoveries!",
  ],
  [
    "Shopping Savant",
    "shopping",
    "You navigate the marketplace with flair—Shopping Savant, you find treasures in every aisle!",
  ],
  [
    "Pathfinder",
    "travel",
    "You blaze trails through travel tales—Pathfinder, every journey you chart inspires wanderlust!",
  ],
  [
    "Era Explorer",
    "history",
    "You traverse the corridors of history—Era Explorer, you bring the past vividly to life!",
  ],
  [
    "Curiosity Collector",
    "miscellaneous",
    "You gather the gems of knowledge—Curiosity Collector, no topic is too obscure for your inquisitive spirit!",
  ],
  [
    "Cultural Hero",
    "culture",
    "You bridge worlds with understanding—Cultural Hero, your exploration of culture enlightens us all!",
  ],
  [
    "Mobility Maestro",
    "transport",
    "You conduct the symphony of movement—Mobility Maestro, every route you master sings of your prowess!",
  ],
  [
    "Navigation Specialist",
    "location",
    "You chart courses with precision—Navigation Specialist, your ability to find the way is truly superhuman!",
  ],
] as const satisfies readonly (readonly [name: string, topic: Category, praise: string])[];

/** Name and praise for each section of the learning path, level by level. The last one ends the level. */
const LANDMARK_AWARDS = [
  [
    [
      "Great Wall",
      "You’ve built your learning foundation as enduring as the Great Wall—your journey into Chinese begins here!",
    ],
    [
      "Forbidden City",
      "You’ve unlocked the treasures of Chinese culture—your progress is as grand as the Forbidden City!",
    ],
    [
      "Terracotta Army",
      "You’ve rallied an army of knowledge—your strength in HSK 1 Section 3 stands tall like the Terracotta Warriors!",
    ],
    [
      "HSK 1",
      "Congratulations on conquering HSK 1—this is the launchpad for your extraordinary linguistic adventure!",
    ],
  ],
  [
    [
      "Oriental Pearl Tower",
      "You’ve reached new heights in HSK 2 Section 1—your progress soars like the Oriental Pearl Tower!",
    ],
    [
      "Pyramids",
      "You’ve stacked your knowledge like the Pyramids—your HSK 2 Section 2 triumph is truly monumental!",
    ],
    [
      "Eiffel Tower",
      "Your language skills stand tall and elegant—HSK 2 Section 3 success shines like the Eiffel Tower!",
    ],
    [
      "Itsukushima Shrine",
      "Your dedication resonates with spiritual grace—HSK 2 Section 4 mastery echoes the Itsukushima Shrine!",
    ],
    [
      "Merlion",
      "You’ve merged tradition and innovation—HSK 2 Section 5 achievement flows powerfully like the Merlion!",
    ],
    ["HSK 2", "You’ve unleashed unstoppable momentum—HSK 2 complete, and your fluency races ahead!"],
  ],
  [
    ["Big Ben", "You’ve marked time with precision—HSK 3 Section 1 success resonates like Big Ben!"],
    [
      "Colosseum",
      "You’ve conquered the arenas of HSK 3 Section 2—your triumph stands as grand as the Colosseum!",
    ],
    [
      "Tian Tan Buddha",
      "You radiate calm focus—HSK 3 Section 3 achievement shines with the serenity of the Tian Tan Buddha!",
    ],
    [
      "Brandenburg Gate",
      "You’ve opened new pathways—HSK 3 Section 4 victory unites your skills like the Brandenburg Gate!",
    ],
    [
      "Potala Palace",
      "Your linguistic ascent reaches sacred heights—HSK 3 Section 5 triumph reflects the majesty of Potala Palace!",
    ],
    ["HSK 3", "You’ve shattered barriers—HSK 3 complete, and your proficiency surges onward!"],
  ],
  [
    [
      "Louvre",
      "You’ve curated masterpieces in HSK 4 Section 1—your artistry in language is truly priceless!",
    ],
    [
      "Statue of Liberty",
      "You’ve embraced linguistic freedom—HSK 4 Section 2 success stands tall like the Statue of Liberty!",
    ],
    [
      "Taj Mahal",
      "Your devotion to learning shines—HSK 4 Section 3 complete, as magnificent as the Taj Mahal!",
    ],
    [
      "CN Tower",
      "You’ve elevated your skills to new heights—HSK 4 Section 4 achievement towers like the CN Tower!",
    ],
    ["Petronas Towers", "Your dual mastery peaks—HSK 4 Section 5 success soars like the Petronas Towers!"],
    [
      "Great Buddha of Kamakura",
      "Your inner calm guides you—HSK 4 Section 6 accomplishment radiates with the serenity of the Great Buddha!",
    ],
    ["HSK 4", "You’re halfway to fluency—HSK 4 conquered, and the summit of mastery awaits!"],
  ],
  [
    [
      "Sagrada Familia",
      "Your HSK 5 Section 1 progress is as awe-inspiring as the Sagrada Familia—masterpiece in the making!",
    ],
    [
      "Golden Gate Bridge",
      "You’ve bridged gaps to mastery—HSK 5 Section 2 achievement stands bold as the Golden Gate!",
    ],
    ["The Gherkin", "Your HSK 5 Section 3 performance is as sleek and innovative as The Gherkin!"],
    [
      "Leaning Tower of Pisa",
      "Despite the challenge, you stand tall—HSK 5 Section 4 success leans proudly like the Tower of Pisa!",
    ],
    [
      "Monument of Independence",
      "You’ve claimed your independence in HSK 5 Section 5—your achievement stands proud like the Monument of Independence!",
    ],
    [
      "Chiang Kai-shek Memorial Hall",
      "Your HSK 5 Section 6 dedication is monumental—your success deserves a grand memorial!",
    ],
    [
      "HSK 5",
      "You’ve mastered complexity—HSK 5 complete, and your linguistic prowess shines brighter than ever!",
    ],
  ],
  [
    [
      "Shwedagon Pagoda",
      "Your language journey glows like gold—HSK 6 Section 1 achievement radiates like the Shwedagon Pagoda!",
    ],
    ["Stonehenge", "You’ve stood the test of time—HSK 6 Section 2 success stands resilient as Stonehenge!"],
    [
      "Parthenon",
      "Your linguistic pillars stand strong—HSK 6 Section 3 triumph echoes the grandeur of the Parthenon!",
    ],
    [
      "Lotus Temple",
      "Your HSK 6 Section 4 progress blossoms—your dedication reflects the beauty of the Lotus Temple!",
    ],
    [
      "Angkor Wat",
      "Your knowledge stands eternal—HSK 6 Section 5 majesty rivals the splendor of Angkor Wat!",
    ],
    ["Chichen Itza", "You’ve decoded ancient mysteries—HSK 6 Section 6 success endures like Chichen Itza!"],
    ["HSK 6", "You’re on the cusp of mastery—HSK 6 complete, and perfection is within reach!"],
  ],
  [
    ["Blue Mosque", "Your HSK 7 Section 1 foundation resonates—achievement shines like the Blue Mosque!"],
    [
      "St. Basil's Cathedral",
      "Your HSK 7 Section 2 progress is as vibrant and majestic as St. Basil’s Cathedral!",
    ],
    [
      "Easter Island Moai",
      "Your HSK 7 Section 3 success stands timeless—your dedication carves a path like the Moai!",
    ],
    [
      "Abu Simbel",
      "Your HSK 7 Section 4 achievement is colossal—your progress commands attention like Abu Simbel!",
    ],
    ["Burj Khalifa", "You’ve reached stratospheric heights—HSK 7 Section 5 soars like the Burj Khalifa!"],
    [
      "Shaheed Minar",
      "Your HSK 7 Section 6 dedication stands as a tribute—your achievement honored like the Shaheed Minar!",
    ],
    ["HSK 7-9", "You’ve conquered complexities fearlessly—HSK 7 complete, and fluency reigns supreme!"],
  ],
];

/** For the end of each level. */
const LEVEL_MESSAGES = [
  "Congratulations on Taking the First Step!\nEvery great journey starts with a single step, and you’ve made it! You’re now building a strong foundation for your Chinese fluency. Keep going—the adventure has just begun!",
  "You’re Gaining Ground!\nYou’ve mastered the basics and are moving forward with determination. Each word and phrase learned brings you closer to understanding the rhythm of Chinese. Keep the momentum alive—you’re doing great!",
  "Another Milestone Conquered!\nYou’ve reached an important turning point, diving deeper into grammar, vocabulary, and expressions. Your progress is inspiring, and the horizon is getting closer. Stay focused—the best is yet to come!",
  "The Middle Ground\nYou’ve crossed the halfway mark—a remarkable achievement! You’re now bridging the gap between learning and fluency. The view is already spectacular, but even greater rewards await. Keep climbing!",
  "Becoming a Language Pro!\nYou’ve tackled the most challenging aspects of Chinese and are mastering its nuances. Your dedication shines, and your skills are becoming sharper. Keep striving—you’re almost at the summit!",
  "The Finish Line is in Sight!\nYou’ve come so far, and your hard work is paying off. Your conversations flow, your reading is confident, and you’re truly making Chinese your own. Just one more push to fluency—you’re unstoppable!",
  "Fluency Achieved — You’ve Mastered Chinese!\nYour journey has been extraordinary, and now you stand among the fluent. You’ve turned dedication into success, mastering one of the world’s most beautiful languages. Celebrate this incredible achievement—you’re truly remarkable!",
];

/**
 * Words for the sections before the one that ends a level. Six are enough because the longest
 * levels have seven entries, and the seventh is described by the level's name. A level with eight
 * entries would need "seventh" here, or its description would read "the undefined section".
 */
const ORDINALS = ["first", "second", "third", "fourth", "fifth", "sixth"];

/**
 * Makes one condition for each value, in the order given, so the order of the arguments is the
 * order of the levels. `articles("food", 5, 10)` gives two levels, the first for 5 articles about
 * food and the second for 10. The return type on the inner function checks each object against
 * `LevelCondition` and keeps "articles" from widening to `string`.
 */
const articles = (category: Category | "all" | "topic", ...values: number[]) =>
  values.map((value): LevelCondition => ({ condition: "articles", category, value }));
/**
 * The same for conditions that need nothing but a number. The unit depends on the condition:
 * `reaching("time", 1, 10)` means one hour and then ten hours, while `reaching("streak", 10, 30)`
 * means ten days and then thirty. Values are totals to reach, not steps added to the level before.
 */
const reaching = (condition: "levels_up" | "time" | "streak", ...values: number[]) =>
  values.map((value): LevelCondition => ({ condition, value }));

/**
 * The id is the place in `TOPIC_AWARDS` plus one: "Chatter Box" at index 0 gets "1", "Navigation
 * Specialist" at index 21 gets "22". Sorting the table or putting a row in the middle would hand
 * stored progress to another topic. A row added at the end would get "23", which the first
 * landmark already has. In the description only `${category}` is filled in now; "{req_value}" has
 * no dollar sign and stays as text. The last level of "Passionate Explorer" asks for 22 topics, as
 * many as there are rows here.
 */
const topicAwards = TOPIC_AWARDS.map(([nameTranslation, category, congratsMessage], index): Award => ({
  id: String(index + 1),
  collection: "category",
  nameTranslation,
  // The topic as it shows on a completed article: in gold.
  picture: categoryPicture(category) + 1,
  description: `Read {req_value} ${category} articles to unlock the next level of this award`,
  congratsMessage,
  levelsConditions: articles(category, 5, 10, 20, 50, 100, 200),
}));

/**
 * Flattens the levels into one list, still without ids, because an id depends on the place in the
 * whole list and not on that in the level. `AWARDS` adds 23 to that place. The levels have 4, 6,
 * 6, 7, 7, 7 and 7 entries, 44 together, so the ids run from "23" to "66". One more entry anywhere
 * would move the ids of all that follow it, and the last would become "67", which "Time Titan"
 * has. Leaving `id` out of the type also matters there, since the award is spread after the new id
 * and would overwrite it.
 */
const landmarkAwards = LANDMARK_AWARDS.flatMap((landmarks, index) =>
  landmarks.map(([nameTranslation = "", congratsMessage = ""], before): Omit<Award, "id"> => {
    // Levels and sections count from 1, the indexes from 0. "Merlion" is entry 4 of the list at
    // index 1, so it becomes HSK 2, section 5. Four entries of level 1 and four of level 2 stand
    // before it, which gives it the id "31".
    const [hsk, section] = [index + 1, before + 1];
    // Measured against the level's own list, since the levels differ in length: section 4 ends HSK
    // 1, but in HSK 2 it is an ordinary one. An entry put after the last would take over its role,
    // with the level's description and the popup.
    const isLast = section === landmarks.length;
    // Looked up by level, so each section of a level finds the same text, but only the last one
    // uses it below. `LEVEL_MESSAGES` must keep the order of the levels, with one text for each of
    // the seven.
    const popupMessage = LEVEL_MESSAGES[index];
    const level = levelName(hsk);
    // `ORDINALS` counts from 0 like `before`, so it takes `before` and not `section`: with
    // `before` 0 it gives "the first section of" and the level's name. The last entry speaks of
    // the level as a whole.
    const part = isLast ? level : `the ${ORDINALS[before]} section of ${level}`;
    // When the entry isn't the last, or its level has no message, the spread gets a falsy value
    // and adds nothing, so `popupMessage` is absent rather than undefined. The single condition
    // carries the same `hsk` and `section` that chose the picture. The entry that ends a level has
    // a section number too: for "HSK 1" the condition is level 1, section 4.
    return {
      collection: "landmark",
      nameTranslation,
      picture: landmarkPicture(hsk, section),
      description: `Finish ${part} to unlock this award`,
      congratsMessage,
      ...(isLast && popupMessage && { popupMessage }),
      levelsConditions: [{ condition: "steps", hsk, section }],
    };
  }),
);

/**
 * In the order in which screens list them. The ids are those of stored progress, and so are the places of the levels: new
 * levels go to the end.
 */
export const AWARDS: readonly Award[] = [
  {
    id: "0",
    collection: "category",
    nameTranslation: "Master of Reading",
    picture: "masterOfReading",
    description: "Read {req_value} articles to unlock the next level of this award",
    congratsMessage: "You’ve ascended to the throne of literature—your mastery of reading knows no bounds!",
    levelsConditions: articles("all", 10, 20, 50, 100, 200, 350, 500),
  },
  ...topicAwards,
  {
    id: "69",
    collection: "category",
    nameTranslation: "Passionate Explorer",
    picture: "passionateExplorer",
    description: "Read {req_value} articles each with a different topic to achieve the next level",
    congratsMessage:
      "Your relentless curiosity has conquered {req_value} distinct realms—Passionate Explorer, your spirit of discovery shines!",
    popupMessage:
      "Only the boldest adventurers dare to explore the vast realms of knowledge\nYou have read articles of {req_value} topics! Your relentless curiosity and drive to uncover new ideas have earned you this honorable badge. With every topic you delve into, you expand your horizons and pave the way for endless discovery. Keep forging ahead—your journey is truly inspiring!",
    levelsConditions: articles("topic", 5, 10, 15, 22),
  },
  ...landmarkAwards.map((award, index) => ({ id: String(index + 23), ...award })),
  {
    id: "70",
    collection: "personal",
    nameTranslation: "Horizon Hunter",
    picture: "horizonHunter",
    description: "Finish the current HSK level and continue to the next one to unlock this award",
    congratsMessage:
      "You’ve scaled {req_value} language peaks—Horizon Hunter, your pursuit of new heights is unstoppable!",
    popupMessage:
      "You Chase New Heights, Knowing the Best Views Lie Ahead!\nSince you started learning on Vexilo, you have completed {req_value} HSK levels. By completing your current level and embarking on the next, you’ve proven that true explorers never stop striving. Each step forward reveals new wonders—keep moving boldly, Horizon Hunter, your journey is limitless!",
    levelsConditions: reaching("levels_up", 1, 2, 3, 4),
  },
  {
    id: "67",
    collection: "personal",
    nameTranslation: "Time Titan",
    picture: "timeTitan",
    description: "Study for {req_value} hours to unlock the next level of this award",
    congratsMessage:
      "Time bends to your will—Time Titan, you’ve devoted {req_value} hours to the mastery of learning!",
    popupMessage:
      "Time Titan, the true master of the Clock! You’ve harnessed {req_value} hours of focused study, proving that time truly is your greatest ally. This award celebrates your dedication, perseverance, and unstoppable pursuit of knowledge. Keep pushing boundaries—your journey is nothing short of epic!",
    levelsConditions: reaching("time", 1, 10, 50, 100, 300),
  },
  {
    id: "68",
    collection: "personal",
    nameTranslation: "Streak Champion",
    picture: "streakChampion",
    description: "Maintain a streak for {req_value} days to unlock the next level of this award",
    congratsMessage:
      "Your consistency is legendary—Streak Champion, {req_value} days of dedication forge your path to greatness!",
    popupMessage:
      "Only the most determined champions recognize the strength of persistence, and that's you! Congratulations on your {req_value} day streak! Earning the Streak Champion Award shows your incredible focus and dedication. Keep leading the way with your unstoppable drive—you’re a true inspiration!",
    levelsConditions: reaching("streak", 10, 30, 100, 180, 250, 365, 500, 700, 850, 1000),
  },
];
