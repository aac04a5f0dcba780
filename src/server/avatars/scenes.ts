/** What stands behind the drawn people, on a square of 100. A little of it shows around each head. */
const dots = (colour: string, points: readonly (readonly [x: number, y: number, size: number])[]) =>
  points.map(([x, y, size]) => `<circle cx="${x}" cy="${y}" r="${size}" fill="${colour}"/>`).join("");
const ground = (colour: string) => `<path fill="${colour}" d="M0 0h100v100H0z"/>`;
const SPREAD = [
  [14, 22, 2.4],
  [30, 8, 1.6],
  [52, 5, 2.2],
  [74, 10, 1.8],
  [88, 26, 2.6],
  [8, 50, 1.8],
  [93, 54, 2],
  [12, 76, 2.2],
  [88, 80, 1.8],
] as const;
const leaf = (x: number, y: number, turn: number, colour: string) =>
  `<path fill="${colour}" transform="translate(${x} ${y}) rotate(${turn})" d="M0-7Q6 0 0 7-6 0 0-7z"/>`;
const rays = Array.from(
  { length: 12 },
  (_, ray) => `<path transform="rotate(${ray * 30} 50 52)" d="M50 52L40-40H60z"/>`,
).join("");

export const SCENES = {
  plain: ground("#dbe9f6"),
  sand: ground("#f3e3cf"),
  mint: ground("#d3eee2"),
  office: `${ground("#cfdcec")}<path fill="#b7c9df" d="M0 62h22V34h14v28h30V24h16v38h18v38H0z"/>`,
  stars: ground("#272a5c") + dots("#fff3c4", SPREAD),
  snow: ground("#2f6f73") + dots("#ffffff", SPREAD),
  party: `${ground("#ffe08a")}${dots("#ff7aa2", SPREAD.slice(0, 5))}${dots("#4fb3ff", SPREAD.slice(5))}`,
  moon: `${ground("#5b3b7a")}<circle cx="76" cy="24" r="15" fill="#ffd27a"/><path fill="#43295c" d="M0 82q25-10 50 0t50 0v18H0z"/>`,
  sun: `${ground("#ffcf3f")}<g fill="#ffb52e">${rays}</g>`,
  blossom: `${ground("#cdeccf")}${dots("#f7a8c4", SPREAD)}${dots(
    "#fff",
    SPREAD.map(([x, y, size]) => [x, y, size / 3]),
  )}`,
  leaves: [
    ground("#fbe3c0"),
    leaf(14, 22, 30, "#e07b39"),
    leaf(82, 14, -40, "#c9502c"),
    leaf(90, 50, 20, "#e0a339"),
    leaf(10, 58, -20, "#c9502c"),
    leaf(48, 8, 80, "#e0a339"),
  ].join(""),
  court: `${ground("#8fd0a5")}<path fill="none" stroke="#fff" stroke-width="2" d="M0 70h100M50 0v100M50 20a28 28 0 1 0 .1 0"/>`,
  books: `${ground("#f6d9d5")}<path fill="#d98f86" d="M4 10h8v30H4zM14 14h6v26h-6zM80 8h7v32h-7zM89 14h8v26h-8z"/><path fill="#b96d64" d="M0 40h24v4H0zM76 40h24v4H76z"/>`,
} as const;
