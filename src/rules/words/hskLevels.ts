import type { Kind } from "../records/kinds.ts";
import { like, mapFrom } from "../records/kinds.ts";
/** HSK levels: their names, colours and pictures. 7 stands for the band 7-9, 0 for words without a level. */
export const HSK_LEVELS = [1, 2, 3, 4, 5, 6, 7] as const;

/** A map from "hsk1" to "hsk7", with "hsk0" for words without a level. */
export const byLevel = <T>(kind: Kind<T>) => mapFrom(like("hsk1"), kind, 8);

export const levelName = (level: number) => {
  if (level < 1) return "Non-HSK";
  return level >= 7 ? "HSK 7-9" : `HSK ${level}`;
};
export const LEVEL_CHOICES = HSK_LEVELS.map((value) => ({ value, label: levelName(value) }));
/** To filter words by: those without a level come last. */
export const HSK_NAMES = [...HSK_LEVELS, 0].map(levelName);

/** Of each level: its colour, as in tokens.css, and a light one, for pictures outside the page. */
const PALETTES = [
  ["#42A5F5", "#90CAF9"],
  ["#26A69A", "#80CBC4"],
  ["#66BB6A", "#A5D6A7"],
  ["#B68F6B", "#C6A88C"],
  ["#FF7043", "#FFAB91"],
  ["#EC407A", "#F48FB1"],
  ["#AB47BC", "#CE93D8"],
] as const;
const NO_LEVEL = ["#F44336", "#F44336"] as const;

export const levelPalette = (level: number) => PALETTES[level - 1] ?? NO_LEVEL;

/**
 * Numbers of pictures in the icon table. Of each, the next number is its other form: a landmark that is still
 * locked, a topic whose article is completed. Topics have theirs in the table of categories.
 */
export const EXTRA_ARTICLES_PICTURE = 30;
export const landmarkPicture = (level: number, section: number) => 1000 + 100 * level + 10 * section;

/** The places after which the sections of a level's learning path are called. One more section ends the level. */
const LANDMARKS = [
  ["长城", "紫禁城", "兵马俑"],
  ["东方明珠塔", "金字塔", "埃菲尔铁塔", "严岛神社", "鱼尾狮"],
  ["大本钟", "罗马斗兽场", "天坛大佛", "勃兰登堡门", "布达拉宫"],
  ["卢浮宫", "自由女神像", "泰姬玛哈陵", "CN塔", "双子塔", "镰仓大佛"],
  ["圣家族大教堂", "金门大桥", "小黄瓜", "比萨斜塔", "独立纪念碑", "蒋介石纪念馆"],
  ["瑞塔", "巨石阵", "帕台农神庙", "莲花寺", "吴哥窟", "奇琴伊察"],
  ["蓝色清真寺", "圣罗勒大教堂", "复活节巨人像", "阿布辛贝勒", "塔哈利法", "沙希德纪念碑"],
];
export const landmarksOf = (level: number): readonly string[] => LANDMARKS[level - 1] ?? [];
export const finalSection = (level: number) => landmarksOf(level).length + 1;
