/*
 * Turns speciality codes into French labels, into yes-or-no answers about prescribing, and into
 * the broader professional category. Two lookup tables carry the data, one for labels and one for
 * categories, and each has a fallback for codes it does not list. The label fallback is a null
 * that toText replaces with a message, while the category fallback is a real answer, the doctors'
 * category. The prescribing test works by exclusion from two short lists. A new speciality
 * therefore has to be considered in each of these places, because leaving it out raises no error.
 */
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../../foundation/enums/enumHelper.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { twoDigits } from "../../../foundation/texts/padding.js";
import { CategoryCode } from "./CategoryCode.js";
import { SpecialityCode } from "./SpecialityCode.js";

/**
 * Passed to both chooseBy tables here. In a table without a fallback this name appears in the
 * error for an unlisted value; both tables below have a fallback.
 */
const enumName = "svEnums.SpecialityCode";

/**
 * The fallback is null rather than a text, because the message for an unknown code has to contain
 * the code itself, which a constant could not. toText relies on that null. Keep the None and
 * Undefined entries: without them these two known values would be shown as unknown specialities.
 */
const nameOf = chooseBy<SpecialityCode, string | null>(
  enumName,
  {
    [SpecialityCode.None]: "Pas de spécialité",
    [SpecialityCode.MedecineGenerale]: "Médecin Généraliste",
    [SpecialityCode.AnesthesieReanimation]: "Anesthésie Réanimation",
    [SpecialityCode.Cardiologie]: "Cardiologie",
    [SpecialityCode.ChirurgieGenerale]: "Chirurgie Générale",
    [SpecialityCode.Dermato]: "Dermatologue",
    [SpecialityCode.Radiologie]: "Radiologue",
    [SpecialityCode.GynecologieObstetrique]: "Gynécologue-Obstétricien",
    [SpecialityCode.GastroEnteroHepatologie]: "Gastro-Entéro-Hépatologie",
    [SpecialityCode.MedecineInterne]: "Médecine interne",
    [SpecialityCode.NeuroChirurgie]: "Neuro-chirurgie",
    [SpecialityCode.OtoRhinoLaryngologie]: "Oto-rhino-laryngologie",
    [SpecialityCode.Pediatrie]: "Pédiatrie",
    [SpecialityCode.Pneumologie]: "Pneumologie",
    [SpecialityCode.Rhumatologie]: "Rhumatologie",
    [SpecialityCode.Ophtalmologie]: "Ophtalmologue",
    [SpecialityCode.Urologie]: "Urologie",
    [SpecialityCode.NeuroPsychiatrie]: "Neuro-Psychiatrie",
    [SpecialityCode.Stomatologie]: "Stomatologue",
    [SpecialityCode.ChirurgieDentaire]: "Chirurgien Dentaire",
    [SpecialityCode.ReanimationMedicale]: "Réanimation médicale",
    [SpecialityCode.SageFemme]: "Sage-femme",
    [SpecialityCode.SpecialisteMedecineGeneraleAvecDiplome]: "Spécialiste en médecine générale avec diplôme",
    [SpecialityCode.SpecialisteMedecineGeneraleReconnuParLordre]:
      "Spécialiste en médecine générale reconnu par l’ordre",
    [SpecialityCode.Infirmier]: "Infirmier",
    [SpecialityCode.MasseurKine]: "Masseur Kiné",
    [SpecialityCode.Pedicure]: "Pédicure Podologue",
    [SpecialityCode.Orthophoniste]: "Orthophoniste",
    [SpecialityCode.Orthoptiste]: "Orthoptiste",
    [SpecialityCode.Labo]: "Laboratoire d'analyses médicales",
    [SpecialityCode.ReeducationReadaptationFonctionnelle]: "Rééducation-Réadaptation fonctionnelle",
    [SpecialityCode.Neurologie]: "Neurologie",
    [SpecialityCode.Psychiatrie]: "Psychiatrie",
    [SpecialityCode.Geriatrie]: "Gériatrie",
    [SpecialityCode.Nephrologie]: "Néphrologie",
    [SpecialityCode.ChirurgieDentaireOdf]: "Chirurgien Dentaire spécialité O.D.F",
    [SpecialityCode.AnatomoCytoPathologie]: "Anatomo-CytoPathologue",
    [SpecialityCode.DirecteurLaboratoireMedecin]: "Directeur de laboratoire médecin",
    [SpecialityCode.LaboratoirePolyvalent]: "Laboratoire d'analyses de biologie médicale polyvalent",
    [SpecialityCode.LaboratoireAnalysesBiologieCytologiePathologique]:
      "Laboratoire d'analyses de biologie et de cytologie pathologique",
    [SpecialityCode.ChirurgieOrthopedique]: "Chirurgien orthopédique",
    [SpecialityCode.EndocrinologieMetabolique]: "Endocrinologie Métabolique",
    [SpecialityCode.ChirurgieInfantile]: "Chirurgien infantile",
    [SpecialityCode.ChirurgieMaxillo]: "Chirurgien Maxillo-faciale",
    [SpecialityCode.ChirurgieStomatologie]: "Chirurgien Maxillo-faciale et Stomatologie",
    [SpecialityCode.ChirurgiePlastiqueEsthetique]: "Chirurgien Plastique et Esthétique",
    [SpecialityCode.ChirurgieThoraciqueCardiologie]: "Chirurgien Thoracique et Cardiologie",
    [SpecialityCode.ChirurgieVasculaire]: "Chirurgien Vasculaire",
    [SpecialityCode.ChirurgieVisceraleDigestive]: "Chirurgien Viscérale et Digestive",
    [SpecialityCode.Pharmacien]: "Pharmacien",
    [SpecialityCode.PharmacienMutualiste]: "Pharmacien mutualiste",
    [SpecialityCode.ChirurgieDentaireCo]: "Chirurgien Dentaire spécialité C.O.",
    [SpecialityCode.ChirurgieDentaireMbd]: "Chirurgien Dentaire spécialité M.B.D.",
    [SpecialityCode.FournisseursSociete]: "Fournisseurs Société",
    [SpecialityCode.FournisseursArtisan]: "Fournisseurs Artisan",
    [SpecialityCode.FournisseursAssociation]: "Fournisseurs Association",
    [SpecialityCode.FournisseursOrtheses]: "Fournisseurs Orthèses",
    [SpecialityCode.FournisseursOptiqueMedicale]: "Fournisseurs Optique médicale",
    [SpecialityCode.FournisseursAudioProtheses]: "Fournisseurs Audioprothèses",
    [SpecialityCode.FournisseursProthesesOculairesFaciales]: "Fournisseurs Prothèses oculaires et faciales",
    [SpecialityCode.FournisseursPodoOrtheses]: "Fournisseurs Podo-orthèses",
    [SpecialityCode.FournisseursOrthoProtheses]: "Fournisseurs Ortho prothèses",
    [SpecialityCode.ChirurgieOrale]: "Chirurgien Oral",
    [SpecialityCode.GynecologieMedicale]: "Gynécologie Médicale",
    [SpecialityCode.Hematologie]: "Hématologie",
    [SpecialityCode.MedecineNucleaire]: "Médecine nucléaire",
    [SpecialityCode.OncologieMedicale]: "Oncologie Médicale",
    [SpecialityCode.OncologieRadiotherapie]: "Oncologie Radiothérapique",
    [SpecialityCode.PsychiatrieInfantile]: "Psychiatrie Infantile",
    [SpecialityCode.Radiotherapie]: "Radiothérapie",
    [SpecialityCode.Obstetrique]: "Obstétrique",
    [SpecialityCode.GenetiqueMedicale]: "Génétique médicale",
    [SpecialityCode.GynecologieObstetriqueGynecologieMedicale]: "Gynécologie obstétrique et gynécologie médicale",
    [SpecialityCode.SantePubliqueMedecineSociale]: "Santé publique et médecine sociale",
    [SpecialityCode.Undefined]: "Spécialité non définie",
  },
  null,
);

/**
 * Gives a label in every case, keeping three situations apart: no code at all, a code with a
 * label, and a code that the table does not list. SpecialityCode.None belongs to the second, since
 * "Pas de spécialité" is a known answer and not a missing one.
 */
function toText(code: SpecialityCode | null | undefined): string {
  // The loose comparison catches null and undefined together but lets a numeric zero through to
  // the table. Returning here also means that twoDigits below receives an actual code.
  if (code == null) return "Spécialité non indiquée";
  // The operator ?? reacts to the table's null fallback and keeps the code visible, so that an
  // unlisted value can still be identified on screen.
  return nameOf(code) ?? `Spécialité inconnue (${twoDigits(code)})`;
}

/** The specialities that may only act on a doctor's prescription. */
const isAuxiliaire = isOneOf(
  SpecialityCode.Infirmier,
  SpecialityCode.MasseurKine,
  SpecialityCode.Pedicure,
  SpecialityCode.Orthophoniste,
  SpecialityCode.Orthoptiste,
);

/**
 * The second list of exclusions for isPrescripteur, next to isAuxiliaire. It goes by speciality
 * and not by category: toCategoryCode puts four specialities under Laboratoire, and only Labo
 * among them is listed here. Adding a speciality to that category does not change whether it
 * prescribes.
 */
const isLaboratoryOrPharmacist = isOneOf(
  SpecialityCode.Labo,
  SpecialityCode.Pharmacien,
  SpecialityCode.PharmacienMutualiste,
);

/**
 * The spread comes first, so a member written below it would replace one of the same name from
 * enumHelper. That helper receives toText and not nameOf, so its labels include the messages for
 * absent and unknown codes. In toCategoryCode, None needs its own entry, or it would fall to
 * Medecin like the other unlisted codes. For the same reason, a new speciality that is not a
 * doctor's needs an entry there.
 */
export const SpecialityCodeHelper = {
  ...enumHelper(SpecialityCode, toText),

  // Infirmier, whose code is 24, gives "24 - Infirmier". For an unlisted code the number appears
  // twice, once as the prefix and once inside the message of toText.
  toTextWithCode: (code: SpecialityCode): string => `${twoDigits(code)} - ${toText(code)}`,

  isAuxiliaire,

  /** Every speciality prescribes but the auxiliaries, the laboratory and the pharmacists. */
  isPrescripteur: (code: SpecialityCode | null | undefined): boolean =>
    !isAuxiliaire(code) && !isLaboratoryOrPharmacist(code),

  /** Doctors have many specialities, which share one category. */
  toCategoryCode: chooseBy<SpecialityCode, CategoryCode>(
    enumName,
    {
      [SpecialityCode.None]: CategoryCode.None,
      [SpecialityCode.Infirmier]: CategoryCode.Infirmier,
      [SpecialityCode.MasseurKine]: CategoryCode.MasseurKine,
      [SpecialityCode.Orthophoniste]: CategoryCode.Orthophoniste_Orthoptiste,
      [SpecialityCode.Orthoptiste]: CategoryCode.Orthophoniste_Orthoptiste,
      [SpecialityCode.Pedicure]: CategoryCode.Pedicure,
      [SpecialityCode.SageFemme]: CategoryCode.SageFemme,
      [SpecialityCode.Pharmacien]: CategoryCode.Pharmacie,
      [SpecialityCode.PharmacienMutualiste]: CategoryCode.Pharmacie,
      [SpecialityCode.ChirurgieDentaire]: CategoryCode.Dentiste,
      [SpecialityCode.ChirurgieDentaireCo]: CategoryCode.Dentiste,
      [SpecialityCode.ChirurgieDentaireMbd]: CategoryCode.Dentiste,
      [SpecialityCode.ChirurgieDentaireOdf]: CategoryCode.Dentiste,
      [SpecialityCode.Labo]: CategoryCode.Laboratoire,
      [SpecialityCode.LaboratoireAnalysesBiologieCytologiePathologique]: CategoryCode.Laboratoire,
      [SpecialityCode.LaboratoirePolyvalent]: CategoryCode.Laboratoire,
      [SpecialityCode.DirecteurLaboratoireMedecin]: CategoryCode.Laboratoire,
    },
    CategoryCode.Medecin,
  ),
};
