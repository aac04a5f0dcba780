import { makeAutoObservable } from "mobx";
import { TRAINING_SKILLS, type TrainingSkill } from "../../../rules/records/codes.ts";

/** What the learner wants to practise this time. Nothing of it is kept. */
export class TrainingOptions {
  includePinyin = true;
  readonly selected = new Set<TrainingSkill>(TRAINING_SKILLS);

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
  }

  /** In their fixed order. */
  get skills(): readonly TrainingSkill[] {
    return TRAINING_SKILLS.filter((skill) => this.selected.has(skill));
  }

  toggle(skill: TrainingSkill) {
    if (!this.selected.delete(skill)) this.selected.add(skill);
  }

  togglePinyin() {
    this.includePinyin = !this.includePinyin;
  }
}
