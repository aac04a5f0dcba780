/**
 * What stays on the phone. Areas are named in one table; a worker behind them enciphers what belongs to a
 * learner and writes it to IndexedDB in blocks.
 */
export interface Area<Stored> {
  get(key: string): Promise<Stored | undefined>;
  all(): Promise<Map<string, Stored>>;
  put(entries: Iterable<readonly [key: string, value: Stored]>): Promise<void>;
  delete(keys: Iterable<string>): Promise<void>;
  clear(): Promise<void>;
}
