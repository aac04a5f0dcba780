import { observer } from "mobx-react-lite";
import { Avatar } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import type { TeacherStudent } from "../../../rules/people/classes.ts";
import { PersonAvatar, profiles } from "../../accounts/index.ts";

/** The picture that the student chose; the first letter of the name until it is known. */
export const StudentFace = observer(function StudentFace({
  student: { userId, name },
  size,
}: {
  student: TeacherStudent;
  size: number;
}) {
  const profile = useLearner().use(profiles).of(userId);
  return typeof profile === "object" ? (
    <PersonAvatar profile={profile} size={size} />
  ) : (
    <Avatar name={name} size={size} />
  );
});
