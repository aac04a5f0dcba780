import { expect, test } from "vitest";
import { profilePicture } from "./profiles.ts";

const PROVIDER = "https://photos.example/ada";

test.each([
  [{ avatar: "older adult_49", photoUrl: PROVIDER }, "drawn"],
  [{ avatar: "kid_50" }, "none"],
  [{ avatar: "<svg/>", photoUrl: PROVIDER }, "none"],
  [{ avatar: "user_images/../account.jpg" }, "none"],
  [{ avatar: "user_images/ada/1.jpg" }, "storage"],
  [{ photoUrl: PROVIDER }, "http"],
  [{ avatar: "https://who-looks.example/1.gif", photoUrl: PROVIDER }, "none"],
  [{}, "none"],
])("%j shows a picture of type %s", (profile, type) => {
  expect(profilePicture(profile).type).toBe(type);
});
