import { expect, test, vi } from "vitest";
import { CloudError } from "../../../cloud/errors.ts";
import { AVATARS_TO_CHOOSE } from "../../../rules/people/avatars.ts";
import { quarterTurnsOf, userProfile } from "../../../rules/people/profiles.ts";
import { AvatarCatalogue } from "./avatarCatalogue.ts";
import { AvatarChoice } from "./avatarChoice.ts";

const chance = () => 0.5;

function aChoice(uploadFile = vi.fn<() => Promise<string>>(async () => "user_images/ada/2.jpg")) {
  const profile = {
    value: userProfile.fromCloud({ name: "Ada", avatar: "user_images/ada/1.jpg" }, () => {}),
    change: vi.fn<() => null>(() => null),
  };
  const catalogue = new AvatarCatalogue(chance);
  const preparePhoto = async (file: Blob) => {
    if (file.size === 0) throw new Error("no picture");
    return file;
  };
  return { profile, uploadFile, choice: new AvatarChoice({ catalogue, profile, uploadFile, preparePhoto }) };
}

test("a photo leaves the phone only when it is saved", async () => {
  const { choice, profile, uploadFile } = aChoice();
  expect(await choice.choosePhoto(new Blob())).toBe(false);
  expect(choice.hasChanges).toBe(false);

  expect(await choice.choosePhoto(new Blob(["photo"]))).toBe(true);
  choice.turn();
  expect(uploadFile).not.toHaveBeenCalled();
  await choice.save();
  expect(profile.change).toHaveBeenCalledWith({ avatar: "user_images/ada/2.jpg", imageRotation: 1 });
  await choice.save();
  expect(uploadFile).toHaveBeenCalledOnce();
});

test("an avatar counts as soon as it is tapped, the last one of several", async () => {
  const { choice, profile } = aChoice();
  choice.choose("kid_1");
  choice.choose("party_2");
  await choice.save();
  expect(profile.change).toHaveBeenCalledExactlyOnceWith({
    avatar: "party_2",
    imageRotation: 0,
  });

  // What one has already is no change.
  for (let turns = 0; turns < 4; turns++) choice.turn();
  expect(choice.hasChanges).toBe(false);
  profile.value = userProfile.fromCloud({ avatar: "party_2" }, () => {});
  choice.choose("party_2");
  expect(choice.hasChanges).toBe(false);
});

test("a drawn face stands upright, however a photo was turned on another phone meanwhile", () => {
  const { choice, profile } = aChoice();
  profile.value = userProfile.fromCloud({ avatar: "party_2", imageRotation: 1 }, () => {});
  expect([quarterTurnsOf(profile.value), choice.previewTurns, choice.hasChanges]).toEqual([0, 0, false]);
});

test("a photo that could not be sent changes nothing and can be sent again", async () => {
  const { choice, profile } = aChoice(
    vi.fn<() => Promise<string>>(() => Promise.reject(new CloudError("unavailable"))),
  );
  await choice.choosePhoto(new Blob(["photo"]));
  await expect(choice.save()).rejects.toThrow("unavailable");
  expect(profile.change).not.toHaveBeenCalled();
  expect(choice).toMatchObject({ progress: "waiting", hasChanges: true });
});

test("the filter shows only its collections, page by page", () => {
  const catalogue = new AvatarCatalogue(Math.random);
  expect(new Set(catalogue.matching).size).toBe(AVATARS_TO_CHOOSE.length);
  catalogue.applyFilter(["kid", "sport"]);
  expect(catalogue.visible).toHaveLength(20);
  while (catalogue.hasMore) catalogue.showMore();
  expect(catalogue.visible).toHaveLength(100);
  expect(catalogue.visible.every((id) => /^(kid|sport)_/.test(id))).toBe(true);
  expect(catalogue.pickRandom()).toMatch(/^(kid|sport)_/);
});

test.each([
  ["discarded", (choice: AvatarChoice) => choice.giveUp()],
  ["followed by another choice", (choice: AvatarChoice) => choice.choose("kid_1")],
])("a photo that was %s while it was on its way becomes nobody's picture", async (_, change) => {
  let arrive: (path: string) => void = () => {};
  const { choice, profile } = aChoice(vi.fn(() => new Promise<string>((resolve) => (arrive = resolve))));
  await choice.choosePhoto(new Blob(["photo"]));
  const saving = choice.save();
  expect(await choice.save()).toBe(false);
  change(choice);
  const { preview } = choice;
  arrive("user_images/ada/2.jpg");
  expect([await saving, profile.change.mock.calls]).toEqual([false, []]);
  expect(choice.preview).toBe(preview);
});
