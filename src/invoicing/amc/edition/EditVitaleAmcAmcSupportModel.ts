import { EditAmcSupportModelBase } from "./EditAmcSupportModelBase.js";

/** The form of the AMC zone of Vitale data. */
export class EditVitaleAmcAmcSupportModel extends EditAmcSupportModelBase {}
