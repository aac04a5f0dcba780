/** Why the server said no, or did not answer. Another try is worth it for what `isOutOfReach`. */
export type CloudErrorCode =
  | "not-found"
  | "permission-denied"
  | "invalid-argument"
  | "unauthenticated"
  | "already-exists"
  | "failed-precondition"
  | "resource-exhausted"
  | "deadline-exceeded"
  | "unavailable"
  /** The person took it back, and the server never did it. */
  | "cancelled"
  | "internal";

export class CloudError extends Error {
  readonly code: CloudErrorCode;

  constructor(code: CloudErrorCode, message: string = code) {
    super(message);
    this.name = "CloudError";
    this.code = code;
  }
}

export const isCloudError = (error: unknown, code?: CloudErrorCode): error is CloudError =>
  error instanceof CloudError && (code === undefined || error.code === code);

/** Nobody has answered: another try may help. */
export const isOutOfReach = (error: unknown): boolean =>
  isCloudError(error, "unavailable") || isCloudError(error, "deadline-exceeded");

/** The person took it back and knows that already; everything else that is caught was a failure. */
export const isCancelled = (error: unknown) => isCloudError(error, "cancelled");
