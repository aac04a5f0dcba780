/** Streets are called after people, virtues and places: 中正路 has nothing "in the right way", and 民权路 no civil rights. */

/** Nearly every town has some of them, in Taiwan or on the mainland. */
const CALLED =
  "中正|中山|中华|中央|民权|民族|民生|民主|忠孝|仁爱|信义|和平|自由|府前|府后|光复|复兴|建国|成功|大同|文昌|健康|幸福|永康|永福|林森|松江|敦化|南京|长安|长春|人民|解放|建设|新华|胜利|光明|" +
  "青年|新民|新生|新兴|长江|黄河|友爱|海安|西门|东门|北门|南门|崇德|裕农|林荫|延安|迎宾|振兴|团结|滨江|滨河|环城|学府|府连|卫民|劳动|富强|平安";
/** The name, and what it is called with its side of the town: 南京 东路. */
const KNOWN = `(?:${CALLED})(?=[东西南北中]?[一二三四五六七八]?(?:路|街|大道)(?!灯|口香))`;
/** Any name that stands where an address does: 住 在 府连路 二 段, 安和路 12 号. */
const BEFORE_NUMBER =
  "(?<=^|[市区县镇乡村里在到住往至于：])(?![这那每哪几一条过马沿从在到往至于住])\\p{Script=Han}{2,3}?(?=[东西南北]?(?:路|街|大道)";
const IS_CALLED = new RegExp(KNOWN, "u");
const NUMBERED = new RegExp(`${BEFORE_NUMBER}(?:[一二三四五六七八九十]段|$))`, "u");
const PLAIN = new RegExp(`${BEFORE_NUMBER}[一二三四五六七八九十]段)`, "u");
const ROAD = /^[东西南北中]?[一二三四五六七八]?(?:路|街|大道)/;
const IS_ROAD = new RegExp(`${ROAD.source}$`);

/** What stands before a street, its name, 东路 or 街, and what stands behind. */
export function streetIn(text: string, hasNumber: boolean) {
  const found = IS_CALLED.exec(text) ?? (hasNumber ? NUMBERED : PLAIN).exec(text);
  if (!found) return undefined;
  const [name] = found;
  const behind = text.slice(found.index + name.length);
  const [road] = ROAD.exec(behind)!;
  return { before: text.slice(0, found.index), name, road, behind: behind.slice(road.length) };
}

const IS_KNOWN = new RegExp(`^(?:${CALLED})$`, "u");
/** Whether a word names the street behind it. */
export const namesStreet = (word: string, road: string, next: string) =>
  IS_ROAD.test(road) &&
  (IS_KNOWN.test(word) || (word.length > 1 && /^(?:\d+|[一二三四五六七八九十]+)$/.test(next)));
