/**
 * Where documents lie: "messages/{uid}/{message}". What stands in braces is filled in, so that nobody types out a path
 * and all who use a document are found by its name.
 */

type KeysIn<Pattern> = Pattern extends `${string}{${string}}${infer Rest}`
  ? [key: string | number, ...rest: KeysIn<Rest>]
  : [];

/** "messages/{uid}" */
type CollectionIn<Pattern> = Pattern extends `${infer First}/${infer Rest}`
  ? Rest extends `${string}/${string}`
    ? `${First}/${CollectionIn<Rest>}`
    : First
  : never;

/** All that tables need to know. */
export interface Addressed {
  readonly address: string;
}

export interface Address<Pattern extends string> extends Addressed {
  readonly address: Pattern;
  /** The path of one document: `chatMessage.at(uid, key)`. */
  at(...keys: KeysIn<Pattern>): string;
  /** The path of the collection around it, for queries: `chatMessage.collection(uid)`. */
  collection(...keys: KeysIn<CollectionIn<Pattern>>): string;
}

/** "messages/{uid}" of "messages/{uid}/{message}", and of a path the same. */
export const collectionOf = (path: string) => path.slice(0, path.lastIndexOf("/"));

function filling(pattern: string) {
  const [first = "", ...others] = pattern.split(/\{\w+\}/);
  return (...keys: readonly (string | number)[]) =>
    others.reduce((path, part, index) => `${path}${keys[index]}${part}`, first);
}

export const address = <const Pattern extends string>(pattern: Pattern): Address<Pattern> => ({
  address: pattern,
  at: filling(pattern),
  collection: filling(collectionOf(pattern)),
});
