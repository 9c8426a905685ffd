import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";
import { isOneOfOrRefuse } from "../../foundation/enums/isOneOf.js";
import { comboBoxDefaultEmptyValueText } from "../../foundation/objects/Values.js";
import { globals } from "../../shared.js";

/** How the complementary (AMC) part of an invoice travels. */
export enum AmcManagementType {
  None = 0,
  /** In the FSE, which goes to the AMO. */
  Single = 1,
  /** In a DRE of its own, which goes to the AMC. */
  Separate = 2,
  /** The next three ask for a paper attestation first. */
  AttestationRequiredElseSingle = 3,
  AttestationRequired = 4,
  AttestationRequiredElseNoAmc = 5,
}

const { None, Single, Separate } = AmcManagementType;
const { AttestationRequiredElseSingle, AttestationRequired, AttestationRequiredElseNoAmc } = AmcManagementType;
const enumName = "svEnums.AmcManagementType";

const text = (onPhone: string, onPage: string) => () => (globals.KelmConfig.isInHtml ? onPage : onPhone);

const isSingleManagement = isOneOfOrRefuse(enumName, AmcManagementType, Single, AttestationRequiredElseSingle);
const isSeparateManagement = isOneOfOrRefuse(enumName, AmcManagementType, Separate);

const toAttestationManagementType = chooseBy<AmcManagementType, AmcManagementType>(enumName, {
  [None]: None,
  [Single]: Single,
  [Separate]: Separate,
  [AttestationRequiredElseSingle]: Single,
  [AttestationRequired]: Single,
  [AttestationRequiredElseNoAmc]: Single,
});

export const AmcManagementTypeHelper = {
  ...enumHelper(
    AmcManagementType,
    chooseBy<AmcManagementType, string>(enumName, {
      [None]: comboBoxDefaultEmptyValueText,
      [Single]: text("Gestion Unique (AMC->FSE)", "Gestion Unique (Part AMC dans la FSE transmise à l'AMO)"),
      [Separate]: text("Gestion Séparée (AMC->DRE)", "Gestion Séparée (Part AMC dans la DRE transmise à l'AMC)"),
    }),
    () => [None, Single, Separate],
  ),

  isSingleManagement: (type: AmcManagementType | null | undefined): boolean => type != null && isSingleManagement(type),

  isSeparateManagement: (type: AmcManagementType | null | undefined): boolean =>
    type != null && isSeparateManagement(type),

  /** The management type that a paper attestation may carry. */
  toAttestationManagementType: (type: AmcManagementType | null | undefined): AmcManagementType | null =>
    type == null ? null : toAttestationManagementType(type),
};
