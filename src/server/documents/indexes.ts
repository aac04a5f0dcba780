/** Lists by these fields are quick, however many documents there are. Any other list reads its collection. */
export const INDEXED_FIELDS = [
  ["learning_words", "user_id"],
  ["learning_chars", "user_id"],
  ["cn_articles_user_progress", "user_id"],
  ["cn_articles_private", "creator"],
  ["users", "user_id"],
  ["users", "email"],
  ["users", "name"],
  ["shared_profiles", "user_id"],
  ["feedback", "userId"],
  ["reminders", "due"],
  ["reminders", "user_id"],
] as const;

/** Fields with lists, asked with "has". */
export const INDEXED_LISTS = [["cn_articles_private", "users"]] as const;

export const isIndexed = (
  indexes: readonly (readonly [collection: string, field: string])[],
  collection: string,
  field: string,
) => indexes.some((index) => index[0] === collection && index[1] === field);
