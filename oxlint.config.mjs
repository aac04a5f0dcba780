import { defineConfig } from "oxlint";

/** The house: a floor imports only from the floors before it. */
const FLOORS = ["content", "cloud", "storage", "data", "journeys", "controls"];
/** Subjects live on one floor. Each may use the public face (index.ts) of those before it. */
const SUBJECTS = [
  "accounts",
  "dictionary",
  "exercises",
  "articles",
  "reader",
  "progress",
  "settings",
  "authoring",
  "modules",
];
const HOUSE = [...FLOORS, ...SUBJECTS, "app"];

/** Forbids imports that lead into one of the folders, whatever the depth they start from. */
const into = (folders, message) => ({ regex: `\\.\\./(${folders.join("|")})/`, message });

const SERVER = "The server takes from the app only src/content and src/cloud.";

function restricted(files, patterns) {
  return { files, rules: { "no-restricted-imports": ["error", { patterns }] } };
}

function floorRule(folder) {
  const floor = HOUSE.indexOf(folder);
  const above = [...HOUSE.slice(floor + 1), "server"];
  const neighbours = SUBJECTS.filter((subject) => HOUSE.indexOf(subject) < floor);
  const patterns = [
    into(above, `src/${folder} knows nothing of the floors above it, nor of the server.`),
    { regex: "^node:", message: "This code runs in the browser." },
  ];
  if (neighbours.length > 0) {
    patterns.push({
      group: neighbours.flatMap((name) => [
        `**/${name}/**`,
        `!**/${name}/index.ts`,
        ...(folder === "app" ? [`!**/${name}/pages.ts`] : []),
      ]),
      message: "Use what a subject shows in its index.ts.",
    });
  }
  return restricted([`src/${folder}/**`], patterns);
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
  },
  ignorePatterns: ["/build", "/data"],
  overrides: [
    ...HOUSE.map(floorRule),
    restricted(["src/server/*.ts"], [into(HOUSE.slice(2), SERVER)]),
    // The server has folders of the same names, one step up instead of two.
    restricted(
      ["src/server/*/**"],
      [
        { ...into(HOUSE.slice(2), SERVER), regex: `(\\.\\./){2}(${HOUSE.slice(2).join("|")})/` },
        {
          regex: "^\\.\\./(accounts|content|documents|files|mail|notices)/[^i]",
          message: "Use what a folder shows in its index.ts.",
        },
      ],
    ),
  ],
});
