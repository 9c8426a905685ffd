/*
 * Works out where a DRE is sent by choosing between the support and the convention. The whole
 * choice happens in the constructor: the agreement type decides whether the support is asked
 * first, the convention is the fallback, and the parts of the chosen source are copied into the
 * public fields. If neither is complete, the fields stay empty and getDreAddressIncompleteMessage
 * names the sources concerned. getDreAddress joins the fields without checking them, so
 * isFullComponents has to be asked before it.
 */
import { AmcNormedTableAgreementType } from "../../codes/amcPhase/AmcNormedTableAgreementType.js";
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { globals } from "../../shared.js";
import type { AmcConvention } from "./normedFiles/AmcConvention.js";
import { operatorCodeLength } from "./normedFiles/AmcHelper.js";
import type { AmcSupportBase } from "./support/AmcSupportBase.js";

const components = "(Code routage, Identifiant de l'hote et/ou Nom du domaine)";

/** The address to which a DRE goes, from the complementary's support or from its convention. */
export class DreAddressInfos {
  routingCode = "";
  hostIdentifier = "";
  /**
   * The one part that isn't read from a source: it becomes "0" as soon as either source is taken,
   * and isFullComponents leaves it out.
   */
  hostIndicator = "";
  domainName = "";
  /** Null where the convention hasn't come through a search. */
  operatorCode: string | null = "";

  private readonly isSupportUsed: boolean;
  private readonly isConventionUsed: boolean;

  constructor(
    private readonly support: AmcSupportBase,
    private readonly convention: AmcConvention,
  ) {
    // An empty agreement type has no case in the table, and the constructor then throws instead of
    // picking a source.
    const isSupportAsked = isSupportAskedFirst(convention.AgreementType, support, convention);
    const isFromSupport = isSupportAsked && support.isFullDreAddressComponents();
    // A source is taken whole or not at all: a support that isn't complete gives way entirely to
    // the convention instead of being filled up from it.
    const isFromConvention = !isFromSupport && convention.isFullDreAddressComponents();
    // Both flags serve the message. If the convention steps in for an incomplete support, only the
    // convention counts as used; if both are incomplete, both do.
    this.isSupportUsed = isSupportAsked && !isFromConvention;
    this.isConventionUsed = !isFromSupport;
    // The domain name is passed separately because the two sources spell that property
    // differently.
    if (isFromSupport) this.take(support, support.DomainName);
    else if (isFromConvention) this.take(convention, convention.DomaineName);
  }

  isFullComponents(): boolean {
    return Boolean(this.routingCode && this.hostIdentifier && this.domainName);
  }

  /** The routing code "OC" stands for the settlement operator. */
  getDreAddress(): string {
    const operator = (this.operatorCode ?? "").padStart(operatorCodeLength, "0");
    // With the routing code "OC" and the operator code 12345, the address starts with
    // "DRE.0000012345."; with "RT" it starts with "DRE.RT." and the operator code plays no part.
    const routing = this.routingCode === "OC" ? operator : this.routingCode;
    return `DRE.${routing}.${this.hostIdentifier}.${this.hostIndicator}@${this.domainName}`;
  }

  getDreAddressIncompleteMessage(): string {
    const { support, isSupportUsed, isConventionUsed } = this;
    const sources = [isSupportUsed && supportText(support), isConventionUsed && "la convention choisie"];
    const mode = this.convention.isThirdPaying() ? "Tiers-payant" : "Hors tiers-payant";
    // Paragraphs that don't apply are false and drop out before the join. With no complete source
    // there are three, or four if the support was asked as well.
    return [
      `Les informations nécessaires à la constitution de l'adresse destinataire pour la télétransmission de la part Complémentaire sont incomplètes ${components} sur ${sources.filter(Boolean).join(" et sur ")}.`,
      `Il n'est pas possible de télétransmettre la part Complémentaire en « ${mode} » avec la convention choisie.`,
      isConventionUsed &&
        `Veuillez contacter le signataire de la convention pour obtenir les informations d'adressages manquantes ${components}.`,
      isSupportUsed && supportAdvice(support),
    ]
      .filter(Boolean)
      .join("\n\n");
  }

  private take(source: AmcSupportBase | AmcConvention, domainName: string | null): void {
    this.routingCode = source.RoutingCode ?? "";
    this.hostIdentifier = source.HostIdentifier ?? "";
    this.hostIndicator = "0";
    this.domainName = domainName ?? "";
    // The operator code belongs to the convention, even when the other parts come from the
    // support.
    this.operatorCode = this.convention.ssvGroup1330_OperatorCode ?? null;
  }
}

/** In third paying the professional is paid under the convention, which alone says where the claim goes. */
const isSupportAskedFirst = chooseBy<AmcNormedTableAgreementType, boolean, [AmcSupportBase, AmcConvention]>(
  "svEnums.AmcNormedTableAgreementType",
  {
    [AmcNormedTableAgreementType.ThirdPaying]: false,
    // For a support from a Vitale source the `||` settles the matter before the convention is
    // asked. For other supports the convention's attestation indicator decides, and an indicator
    // of -1 makes this step throw.
    [AmcNormedTableAgreementType.OffThirdPaying]: (support, convention) =>
      support.isVitaleSourceAmcSupport() || convention.isAttestationDecisive(),
  },
);

/**
 * The card and the ADRi service are tested by name; whatever remains counts as a paper
 * attestation.
 */
function supportText(support: AmcSupportBase): string {
  if (support.isVitaleCardAmcSupport()) return "de la carte Vitale";
  return support.isVitaleADRiAmcSupport()
    ? globals.KelmConfig.adriServiceNameWithPreposition
    : "de l'attestation Papier";
}

const supportAdvice = (support: AmcSupportBase): string =>
  support.isVitaleSourceAmcSupport()
    ? "Tentez éventuellement de saisir les informations de la complémentaire depuis une attestation Papier fournie par le Patient."
    : "Veuillez vérifier les informations indiquées sur l'attestation Papier fournie par le Patient.";
