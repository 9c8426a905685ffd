import { type Cases, chooseBy } from "../../../foundation/enums/chooseBy.js";
import type { Resume } from "../../../foundation/exceptions/guarded.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import type { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";

/** A situation around the rights service (ADRi) that the user settles by answering a question. */
export interface ADRiCase<Subject> {
  concerns(subject: Subject): boolean;
  /** A case without a question answers "Yes" by itself. */
  question?(subject: Subject): MessageBoxInfo;
  /** What the answers do that let the run go on. "Cancel" always ends it. */
  answers: Cases<DialogResult, void, [subject: Subject]>;
}

export type AnswerCallback = (success: boolean, answer: DialogResult) => void;

/** Settles one case for one prescription or invoice. */
export class ADRiValidatingCaseChecker<Subject> {
  constructor(
    private readonly adriCase: ADRiCase<Subject>,
    private readonly subject: Subject,
  ) {}

  /** Applies an answer, and tells whether the run goes on. */
  processResponse(answer: DialogResult): boolean {
    if (answer === DialogResult.Cancel) return false;
    chooseBy("KelmEnums.DialogResult", this.adriCase.answers)(answer, this.subject);
    return true;
  }

  /** Asks, unless the user has answered the same question before. */
  processCase(previousAnswer: DialogResult | null, resume: Resume, callback: AnswerCallback): void {
    const apply = (answer: DialogResult) => callback(this.processResponse(answer), answer);
    const box = previousAnswer === null && this.adriCase.question?.(this.subject);
    if (box) {
      box.dialogResultCallback = resume(apply);
      showAndCallback(box);
    } else apply(previousAnswer ?? DialogResult.Yes);
  }
}
