import type { WordRepository } from "../../../learner/words/wordRepository.ts";

type Repository = Pick<WordRepository, "briefDetails" | "traditionalForms">;

/** How characters can be read, those too that only traditional texts have: some recognisers write them. */
export async function loadReadings(characters: readonly string[], repository: Repository) {
  const lookUp = async (words: readonly string[]) => {
    const details = await repository.briefDetails(words).catch(() => []);
    return new Map(details.map(({ word, readings }) => [word, Object.keys(readings)]));
  };
  const readings = await lookUp(characters);
  if (characters.every((character) => readings.has(character))) return readings;
  const simplified = await simplifiedForms(repository);
  const others = await lookUp(characters.flatMap((character) => simplified.get(character) ?? []));
  return new Map(
    characters.map((character) => {
      const other = others.get(simplified.get(character) ?? "") ?? [];
      return [character, [...(readings.get(character) ?? []), ...other]];
    }),
  );
}

async function simplifiedForms(repository: Repository) {
  const simplified = new Map<string, string>();
  const forms = await repository.traditionalForms().catch(() => new Map<string, string>());
  for (const [word, traditional] of forms) {
    const characters = Array.from(word);
    for (const [index, character] of Array.from(traditional).entries()) {
      if (character !== characters[index]) simplified.set(character, characters[index] ?? character);
    }
  }
  return simplified;
}
