import { readdirSync } from "node:fs";
import path from "node:path";
import { defineConfig } from "oxlint";

/** The house: a floor imports only from the floors before it. */
const FLOORS = ["rules", "cloud", "storage", "learner", "journeys", "controls"];
/** Subjects live on one floor. Each may use the public face (index.ts) of those before it. */
const SUBJECTS = [
  "accounts",
  "dictionary",
  "progress",
  "exercises",
  "words",
  "texts",
  "reader",
  "people",
  "courses",
  "settings",
  "authoring",
  "icons",
  "support",
  "teacher",
].map((name) => `subjects/${name}`);
const HOUSE = [...FLOORS, ...SUBJECTS, "app"];

const SRC = path.join(import.meta.dirname, "src");
const foldersIn = (folder) =>
  readdirSync(path.join(SRC, folder), { withFileTypes: true })
    .filter((entry) => entry.isDirectory())
    .map(({ name }) => path.posix.join(folder, name));

const strangers = foldersIn(".")
  .flatMap((folder) => (folder === "subjects" ? foldersIn(folder) : folder))
  .filter((folder) => folder !== "server" && !HOUSE.includes(folder));
if (strangers.length > 0) {
  throw new Error(`src/${strangers.join(", src/")}: give it a place in the house, in oxlint.config.mjs.`);
}

/** Folders of the server that the others know only by their index.ts. */
const SERVER_FACES = ["accounts", "content", "documents", "files", "limits", "mail", "notices"];
const SERVER = "The server takes from the app only src/rules and src/cloud.";

function restricted(files, patterns) {
  return { files, rules: { "no-restricted-imports": ["error", { patterns }] } };
}

/** Rules for the files of a folder. `patternsFor` is handed what imports of another folder begin with. */
const atEachDepth = (folder, patternsFor) =>
  ["", "*/", "*/*/", "*/*/*/"].map((between) => {
    const wayTo = (other) => {
      const way = path.posix.relative(`${folder}/${between}`, other);
      return way.startsWith(".") ? way : `./${way}`;
    };
    return restricted([`src/${folder}/${between}*`], patternsFor(wayTo));
  });

const facesOnly = (way, alsoPages = false) => ({
  group: [`${way}/**`, `!${way}/index.ts`, ...(alsoPages ? [`!${way}/pages.ts`] : [])],
  message: "Use what a folder shows in its index.ts.",
});

function floorRules(folder) {
  const floor = HOUSE.indexOf(folder);
  const above = [...HOUSE.slice(floor + 1), "server"];
  const neighbours = SUBJECTS.filter((subject) => HOUSE.indexOf(subject) < floor);
  return atEachDepth(folder, (wayTo) => [
    {
      group: above.map((other) => `${wayTo(other)}/**`),
      message: `src/${folder} knows nothing of what comes after it in the house, nor of the server.`,
    },
    { regex: "^node:", message: "This code runs in the browser." },
    ...neighbours.map((other) => facesOnly(wayTo(other), folder === "app")),
  ]);
}

export default defineConfig({
  plugins: ["react", "typescript", "import", "jsx-a11y", "unicorn", "oxc", "vitest"],
  categories: { correctness: "error" },
  rules: {
    "typescript/no-floating-promises": "error",
    "typescript/no-misused-promises": "error",
    "typescript/switch-exhaustiveness-check": "error",
    "typescript/no-explicit-any": "error",
    "import/no-cycle": "error",
    "react/rules-of-hooks": "error",
    "react/exhaustive-deps": "error",
    "react/react-in-jsx-scope": "off",
    // The second one names the case when the check fails.
    "vitest/valid-expect": ["error", { maxArgs: 2 }],
    // Stores bind their actions, so that `onClick={store.save}` works.
    "typescript/unbound-method": "off",
    // Wants <img> for drawings of our own and <output> for every status line.
    "jsx-a11y/prefer-tag-over-role": "off",
    // The words of a round button may stand below it.
    "jsx-a11y/label-has-associated-control": ["error", { controlComponents: ["RoundButton"] }],
  },
  ignorePatterns: ["/build", "/data"],
  overrides: [
    ...HOUSE.flatMap(floorRules),
    ...atEachDepth("server", (wayTo) => [
      { group: HOUSE.slice(2).map((other) => `${wayTo(other)}/**`), message: SERVER },
      ...SERVER_FACES.map((other) => facesOnly(wayTo(`server/${other}`))),
    ]),
    // They run in Node, and some read data from files.
    { files: ["src/rules/**/*.test.ts"], rules: { "no-restricted-imports": "off" } },
  ],
});
