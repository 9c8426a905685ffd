import { SvTrustTransmitter } from "../../records/flows/SvTrustTransmitter.js";
import { SvTrustTransmitterHp } from "../../records/flows/SvTrustTransmitterHp.js";
import { EditionViewModel } from "./EditionViewModel.js";

export class SvTrustTransmitterEditionViewModel extends EditionViewModel<SvTrustTransmitter> {
  _uiIsEmailReadonly = false;

  constructor(transmitter: object | null) {
    super(transmitter, SvTrustTransmitter);
  }

  /** A new transmitter for one professional. Its address is the name that it is known by, so the form locks it. */
  static build(item: { SvTrustTransmitterName: string; PsId: string }): SvTrustTransmitterEditionViewModel {
    const link = new SvTrustTransmitterHp();
    link.HpId = item.PsId;
    const transmitter = new SvTrustTransmitter();
    transmitter.Email = item.SvTrustTransmitterName;
    transmitter.SvTrustTransmitterHps = [link];
    const viewModel = new SvTrustTransmitterEditionViewModel(transmitter);
    viewModel._uiIsEmailReadonly = true;
    return viewModel;
  }

  uiIsEmailReadonly(): boolean {
    return this._uiIsEmailReadonly;
  }
}
