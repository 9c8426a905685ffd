/*
 * Builds the French message that tells which aid a patient benefits from. The reserved number is
 * looked up first, and only a number outside that table lets the type decide. The situation found
 * is a tuple of sentence pieces, which the exported function turns into a list line or joins to an
 * opening chosen by the source.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { firstCharUp } from "../../foundation/texts/casing.js";
import { globals } from "../../shared.js";
import { AcsTpiLabel } from "./AcsTpiLabel.js";
import { CmuOrAmeType } from "./CmuOrAmeType.js";
import { RightsSupportType } from "./RightsSupportType.js";
import { reservedMutnums } from "./reservedMutnums.js";

/** What the patient benefits from: the words around the name of the situation, and the name. */
type Situation = readonly [before: string, name: string, after?: string];

/**
 * The trailing space matters, since the pieces are joined without a separator.
 */
const aid = (name: string): Situation => ["est bénéficiaire d'une ", name];
const acsTpi = (label: AcsTpiLabel): Situation => ["est bénéficiaire du dispositif « ", label, " »"];
const cmuOutgoing: Situation = ["est bénéficiaire du dispositif de ", "sortant de CMU-C"];

const situationOfType = chooseBy<CmuOrAmeType, Situation | null>(
  "svEnums.CmuOrAmeType",
  {
    [CmuOrAmeType.AmeB]: aid("AME"),
    [CmuOrAmeType.AmeC]: aid("AME complémentaire"),
    [CmuOrAmeType.CmuC]: aid("CMU-C"),
    [CmuOrAmeType.CmuOutgoing]: cmuOutgoing,
    [CmuOrAmeType.AcsTpiA]: acsTpi(AcsTpiLabel.AcsTpiA),
    [CmuOrAmeType.AcsTpiB]: acsTpi(AcsTpiLabel.AcsTpiB),
    [CmuOrAmeType.AcsTpiC]: acsTpi(AcsTpiLabel.AcsTpiC),
  },
  null,
);

type Source = RightsSupportType | null | undefined;
type Type = CmuOrAmeType | null | undefined;

/**
 * The source and type passed after the number reach the entries that are functions, and the
 * fallback too.
 */
const situationOf = chooseBy<string, Situation | null, [source: Source, type: Type]>(
  "svEnums.Mutnum",
  {
    [reservedMutnums.CmuOperatedByAmo]: aid("CMU-C gérée par une AMO"),
    [reservedMutnums.CmuOperatedByAmc]: aid("CMU-C gérée par une AMC"),
    [reservedMutnums.CmuOutgoing]: cmuOutgoing,
    // This number covers both kinds of AME, so the card as source or the type AmeC settles it: a
    // patient file with AmeB gives "AME".
    [reservedMutnums.Ame]: (source, type) =>
      aid(source === RightsSupportType.VitaleCard || type === CmuOrAmeType.AmeC ? "AME complémentaire" : "AME"),
    [reservedMutnums.AmeBFromADRi]: aid("AME"),
    [reservedMutnums.AcsTpiA]: acsTpi(AcsTpiLabel.AcsTpiA),
    [reservedMutnums.AcsTpiB]: acsTpi(AcsTpiLabel.AcsTpiB),
    [reservedMutnums.AcsTpiC]: acsTpi(AcsTpiLabel.AcsTpiC),
  },
  (_, type) => situationOfType(type),
);

/**
 * Each opening stops where "est bénéficiaire" can follow.
 */
const openingOf = chooseBy<RightsSupportType, string>(
  "svEnums.RightsSupportType",
  {
    [RightsSupportType.VitaleCard]: "<strong>La carte Vitale</strong> du patient indique qu'il ",
    // A function, so the configured service name is read when a message is built, not when the
    // module loads.
    [RightsSupportType.VitaleADRi]: () =>
      `<strong>${firstCharUp(globals.KelmConfig.adriServiceNameWithArticle)}</strong> indique que le patient `,
    [RightsSupportType.PatientFile]:
      "<strong>La complémentaire enregistrée en fiche du Patient</strong> indique qu'il ",
    [RightsSupportType.OrganizationCertificate]:
      "<strong>L'attestation présentée par le patient</strong> indique qu'il ",
  },
  "Le patient ",
);

/**
 * The situation that a reserved number stands for, or else the type, as rich text: a short line of a list,
 * or a sentence that names its source and that the caller ends.
 */
export function toBeneficiaryMessageInfos(
  number: string | null | undefined,
  source: Source,
  type: Type,
  isShort = false,
): string {
  const situation = situationOf(number, source, type);
  // Without a situation even the opening is dropped.
  if (!situation) return "";
  const [before, name, after = ""] = situation;
  // For CmuOutgoing the short form is "- Sortant de CMU-C<br/>".
  return isShort ? `- ${firstCharUp(name)}<br/>` : `${openingOf(source)}${before}<strong>${name}</strong>${after}`;
}
