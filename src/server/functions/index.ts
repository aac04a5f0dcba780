import type { Value } from "../../cloud/documents.ts";
import { CloudError } from "../../cloud/errors.ts";
import {
  type Argument,
  CLOUD_FUNCTIONS,
  type CloudFunctionRow,
  type FunctionName,
} from "../../cloud/functions.ts";
import type { Kind } from "../../rules/records/kinds.ts";
import { pause } from "../../rules/time.ts";
import type { CloudFunction, FunctionContext, FunctionNeeds } from "../functionContext.ts";
import { Gate, paidBy, turn, whoPays, worked } from "../limits/index.ts";
import type { Person } from "../person.ts";
import { admittedArgument } from "../rights/argument.ts";
import { announceMoment } from "./announceMoment.ts";
import { assignLesson } from "./assignLesson.ts";
import { completionsOfStudent } from "./completionsOfStudent.ts";
import { createArticle } from "./createArticle.ts";
import { daysOfStudent } from "./daysOfStudent.ts";
import { deleteAccount } from "./deleteAccount.ts";
import { deleteClass } from "./deleteClass.ts";
import { deleteFeedback } from "./deleteFeedback.ts";
import { describePerson } from "./describePerson.ts";
import { followAndUnfollow } from "./followAndUnfollow.ts";
import { followUser } from "./followUser.ts";
import { hasLanguageModel } from "./hasLanguageModel.ts";
import { iconKey } from "./iconKey.ts";
import { introduceDevice } from "./introduceDevice.ts";
import { joinClass } from "./joinClass.ts";
import { joinFamily } from "./joinFamily.ts";
import { judgeSentence } from "./judgeSentence.ts";
import { judgeWordOrder } from "./judgeWordOrder.ts";
import { openClass } from "./openClass.ts";
import { pushKey } from "./pushKey.ts";
import { removeLesson } from "./removeLesson.ts";
import { removeStudent } from "./removeStudent.ts";
import { setRole } from "./setRole.ts";
import { shareProfile } from "./shareProfile.ts";
import { startVisit } from "./startVisit.ts";
import { studentsOfClass } from "./studentsOfClass.ts";
import { summaryOfStudent } from "./summaryOfStudent.ts";
import { translateArticle } from "./translateArticle.ts";
import { unfollowUser } from "./unfollowUser.ts";
import { updateArticle } from "./updateArticle.ts";
import { updateFamily } from "./updateFamily.ts";
import { wordsOfStudent } from "./wordsOfStudent.ts";

/** One file each, named like the function. */
const FUNCTIONS: { readonly [Name in FunctionName]: CloudFunction<Name> } = {
  announceMoment,
  assignLesson,
  completionsOfStudent,
  createArticle,
  daysOfStudent,
  deleteAccount,
  deleteClass,
  deleteFeedback,
  describePerson,
  followAndUnfollow,
  followUser,
  hasLanguageModel,
  iconKey,
  introduceDevice,
  joinClass,
  joinFamily,
  judgeSentence,
  judgeWordOrder,
  openClass,
  pushKey,
  removeLesson,
  removeStudent,
  setRole,
  shareProfile,
  startVisit,
  studentsOfClass,
  summaryOfStudent,
  translateArticle,
  unfollowUser,
  updateArticle,
  updateFamily,
  wordsOfStudent,
};

/** By their codes, as apps call them. */
const NAMES = new Map(
  (Object.keys(FUNCTIONS) as FunctionName[]).map((name) => [CLOUD_FUNCTIONS[name].code, name]),
);

export const functionCaller =
  (needs: FunctionNeeds) =>
  async (person: Person, code: string, argument: unknown, isAction = false): Promise<Value> => {
    const name = NAMES.get(code);
    if (!name) throw new CloudError("not-found", `There is no function "${code}".`);
    const { changesNothing }: CloudFunctionRow = CLOUD_FUNCTIONS[name];
    if (isAction && changesNothing) throw new CloudError("invalid-argument", "This changes nothing.");
    return await paidBy({ ...whoPays(), task: name }, () => run(name, argument, { ...needs, person }));
  };

/**
 * After a wait, such as for a file, a function goes on outside of its turn, where nothing holds it back: a thousand that
 * began together would keep everybody out, one after the other. So the next call of a crowd begins when the last one is
 * done, or has waited for this long, in milliseconds.
 */
const A_MOMENT = 100;
const calls = new Gate(1, "last");
/** Before that they wait behind their own: a flood would fill the crowd's gate, and the others be sent away. */
const callsOfPeople = new Gate(1, "last");

function run<Name extends FunctionName>(name: Name, sent: unknown, context: FunctionContext) {
  const kind = CLOUD_FUNCTIONS[name].argument as Kind<Argument<Name>>;
  const answer = async () => {
    await turn();
    try {
      return await FUNCTIONS[name](await admittedArgument(kind, sent, name), context);
    } finally {
      worked();
    }
  };
  return new Promise<Value>((resolve, reject) => {
    const begin = () => {
      const answered = answer().then(resolve, reject);
      return Promise.race([answered, pause(A_MOMENT)]);
    };
    const { crowd, uid } = whoPays();
    callsOfPeople.pass(`${name} of ${uid}`, () => calls.pass(`${name} of ${crowd}`, begin)).catch(reject);
  });
}
