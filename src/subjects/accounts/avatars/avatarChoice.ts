import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { uploadFile } from "../../../cloud/uploads.ts";
import type { SaveProgress } from "../../../controls/index.ts";
import type { Delivery } from "../../../learner/cloud/cloud.ts";
import type { Known } from "../../../learner/knowledge.ts";
import type { AvatarId } from "../../../rules/people/avatars.ts";
import {
  profilePicture,
  type ProfilePicture,
  quarterTurnsOf,
  type UserProfile,
} from "../../../rules/people/profiles.ts";
import { pictureAddress } from "../profile/pictureAddress.ts";
import type { AvatarCatalogue } from "./avatarCatalogue.ts";
import { preparePhoto } from "./photo.ts";

/** A photo stays on the phone until the choice is saved. */
interface Photo {
  readonly type: "photo";
  readonly file: Blob;
  readonly source: string;
}

interface AvatarChoiceNeeds {
  readonly catalogue: AvatarCatalogue;
  readonly profile: {
    readonly value: Known<UserProfile>;
    change(changes: Partial<UserProfile>): Delivery | null;
  };
  uploadFile?: typeof uploadFile;
  preparePhoto?: typeof preparePhoto;
}

/** The picture that a person is choosing, before it is theirs. */
export class AvatarChoice {
  /** Null: still the one of the profile. */
  picture: ProfilePicture | Photo | null = null;
  turns: number | null = null;
  isPreparing = false;
  progress: SaveProgress = "waiting";
  readonly #needs: AvatarChoiceNeeds;
  /** A slow photo must not replace a later choice. */
  #taps = 0;
  #isGivenUp = false;

  constructor(needs: AvatarChoiceNeeds) {
    this.#needs = needs;
    makeAutoObservable(this, { picture: observableRef }, { autoBind: true });
  }

  get preview(): ProfilePicture | Photo {
    const { value } = this.#needs.profile;
    return this.picture ?? (value ? profilePicture(value) : { type: "none" });
  }

  /** Undefined when it is no drawn one. */
  get chosenId(): AvatarId | undefined {
    return this.preview.type === "drawn" ? this.preview.source : undefined;
  }

  get previewTurns() {
    return this.turns ?? (this.picture ? 0 : this.#storedTurns);
  }

  get address(): string | undefined {
    const picture = this.preview;
    return picture.type === "photo" ? picture.source : pictureAddress(picture);
  }

  get canTurn() {
    return this.preview.type === "photo" || this.preview.type === "storage";
  }

  /** The avatar that one has already is no change, nor is a photo turned once around. */
  get hasChanges() {
    const { value } = this.#needs.profile;
    const { picture } = this;
    const isSame = picture === null || (picture.type === "drawn" && picture.source === value?.avatar);
    return !isSame || this.previewTurns !== this.#storedTurns;
  }

  get #storedTurns() {
    const { value } = this.#needs.profile;
    return value ? quarterTurnsOf(value) : 0;
  }

  choose(id: AvatarId) {
    this.#taps++;
    this.#take({ type: "drawn", source: id });
  }

  chooseRandom() {
    this.choose(this.#needs.catalogue.pickRandom());
  }

  /** False when the browser can't show the file. */
  async choosePhoto(original: Blob): Promise<boolean> {
    const tap = ++this.#taps;
    this.isPreparing = true;
    try {
      const file = await (this.#needs.preparePhoto ?? preparePhoto)(original);
      if (tap === this.#taps && !this.#isGivenUp)
        this.#take({ type: "photo", file, source: URL.createObjectURL(file) });
      return true;
    } catch {
      return false;
    } finally {
      runInAction(() => (this.isPreparing = false));
    }
  }

  /** A quarter turn against the clock. */
  turn() {
    this.turns = (this.previewTurns + 1) % 4;
  }

  /** The person has left without saving: a photo that is on its way becomes nobody's picture. */
  giveUp() {
    this.#isGivenUp = true;
    this.#leavePhoto();
  }

  /**
   * Rejects when a photo could not be uploaded; the choice then stays as it is. True: it is the person's now. False:
   * they have left, or chosen another one while the photo was on its way.
   */
  async save(): Promise<boolean> {
    if (!this.hasChanges) return true;
    if (this.progress === "thinking") return false;
    this.progress = "thinking";
    try {
      const picture = this.preview;
      const { profile, uploadFile: upload = uploadFile } = this.#needs;
      const source = picture.type === "photo" ? await upload("user_images", picture.file) : undefined;
      const isReplaced = source !== undefined && this.picture !== picture;
      if (this.#isGivenUp || isReplaced) return false;
      profile.change({
        imageRotation: this.previewTurns,
        ...(picture.type === "drawn" && { avatar: picture.source }),
        ...(source !== undefined && { avatar: source }),
      });
      runInAction(() => {
        this.#leavePhoto();
        this.picture = this.turns = null;
        this.progress = "completed";
      });
      return true;
    } catch (error) {
      runInAction(() => (this.progress = "waiting"));
      throw error;
    }
  }

  #take(picture: ProfilePicture | Photo) {
    runInAction(() => {
      this.#leavePhoto();
      this.picture = picture;
      this.turns = null;
      this.progress = "waiting";
    });
  }

  #leavePhoto() {
    if (this.picture?.type === "photo") URL.revokeObjectURL(this.picture.source);
  }
}
