import { chooseBy } from "../../foundation/enums/chooseBy.js";

/** The nature of the prescription behind a DSI, the assessment of a patient's nursing care. */
export enum DsiPrescriptionNature {
  AIS3 = 0,
  AIS31 = 1,
  AIS4 = 2,
  NoPrescription = 3,
}

const { AIS3, AIS31, AIS4, NoPrescription } = DsiPrescriptionNature;
const enumName = "KelmEnums.DsiPrescriptionNature";

export const DsiPrescriptionNatureHelper = {
  toText: chooseBy(enumName, {
    [AIS3]: "AIS 3",
    [AIS31]: "AIS 3.1",
    [AIS4]: "AIS 4",
    [NoPrescription]: "Pas de prescription",
  }),

  toCoef: chooseBy<DsiPrescriptionNature, number>(enumName, {
    [AIS3]: 3,
    [AIS31]: 3.1,
    [AIS4]: 4,
    [NoPrescription]: 0,
  }),
};
