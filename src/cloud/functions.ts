/**
 * The functions that the app calls on the server, by name: [argument, reply].
 * A new function adds its line here and a file of the same name in src/server/functions.
 */
export interface CloudFunctions {
  /** Tells that a moment of the app's life has come; the server decides whether a notice or mail follows. */
  message_initiate: [kind: string, reply: null];
  /**
   * Judges a sentence that the learner put in order. The third place of the reply says whether it is accepted,
   * the last whether it could be judged at all.
   */
  forseti_v4: [
    argument: readonly [answer: string, sentenceId: string, sentence: string, isSimplified: boolean],
    reply: readonly [answer: string, sentenceId: string, isAccepted: boolean, isJudged: boolean],
  ];
}

export type FunctionName = keyof CloudFunctions;
export type Argument<Name extends FunctionName> = CloudFunctions[Name][0];
export type Reply<Name extends FunctionName> = CloudFunctions[Name][1];
