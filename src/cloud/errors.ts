/** Why the server said no, or did not answer. "unavailable" is the only one worth another try later. */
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
