import type { AvatarId } from "../rules/people/avatars.ts";
import { CloudError, type CloudErrorCode } from "./errors.ts";
import { SLOWEST_LINE } from "./fetchInTime.ts";

/** Phones send profile pictures as small squares, wide enough for the largest avatar on a sharp screen. */
export const PHOTO_SIDE = 512;

/**
 * What people upload: the server names the files and keeps each kind in a folder of its own. A small file can have
 * more pixels than a phone has room for, so these have an end too, well above what phones send.
 */
export const FILE_KINDS = {
  /** Profile pictures; the latest few of each person stay. */
  user_images: { mostBytes: 10_000_000, mostPixels: 4 * PHOTO_SIDE ** 2 },
  /** Pictures of the page that go with a report: seen by that person and by administrators. */
  user_feedback: { mostBytes: 10_000_000, mostPixels: 20_000_000 },
  /** Pictures in what a person and support write to each other: seen by that person and by administrators. */
  chat_images: { mostBytes: 10_000_000, mostPixels: 20_000_000 },
} as const;
export type FileKind = keyof typeof FILE_KINDS;

/** The address of a file by its storage path, e.g. "user_images/u1/1798699462583-ab12.jpg". */
export const fileAddress = (path: string) =>
  `/api/files/${path.split("/").map(encodeURIComponent).join("/")}`;

/** Where the server draws one of the people of `AVATAR_IDS`. */
export const AVATARS_ADDRESS = "/api/avatars/";
export const avatarAddress = (id: AvatarId) => AVATARS_ADDRESS + encodeURIComponent(id);

const UPLOAD_TIMEOUT = 20_000;

/**
 * Stores a picture and returns its storage path. "invalid-argument": this is no picture that browsers show.
 * Administrators name the person whom they answer with it, and who sees it then.
 */
export async function uploadFile(kind: FileKind, file: Blob, of?: string): Promise<string> {
  let answer: { readonly path?: string; readonly error?: CloudErrorCode };
  try {
    const response = await fetch(
      `/api/files/${kind}${of === undefined ? "" : `?of=${encodeURIComponent(of)}`}`,
      {
        method: "POST",
        headers: { "content-type": "application/octet-stream" },
        body: file,
        // A line can die without a word.
        signal: AbortSignal.timeout(UPLOAD_TIMEOUT + Math.ceil(file.size / SLOWEST_LINE)),
      },
    );
    if (response.status >= 500) throw new Error("The proxy answers");
    answer = (await response.json()) as typeof answer;
  } catch {
    throw new CloudError("unavailable");
  }
  if (answer.path) return answer.path;
  throw new CloudError(answer.error ?? "internal");
}
