/*
 * Keeps an act's chapter, paragraph, allowance code and price consistent while the user edits a
 * copy of it. `initialize` comes first, then `initializeNgapArticles` supplies the lists that the
 * chapter and agreement rules read. Changes to the record arrive in `onPropertyChanged`, which
 * corrects values or announces the computed ones, while the allowance code is a field of the form
 * and enters through `setAllowancePrice`. Corrections go through `setModel` again, so each handler
 * must reach a state in which it changes nothing more.
 */
import { AllowanceCode } from "../../codes/acts/AllowanceCode.js";
import { singleOrDefault } from "../../foundation/lists/elements.js";
import { getCotationPrice } from "../../records/acts/CotationHelper.js";
import { Ngap } from "../../records/acts/ngap/Ngap.js";
import type { AllowancePrice } from "../../records/acts/prices/AllowancePrice.js";
import { EditionViewModel } from "./EditionViewModel.js";
import type { EditionViewModelHandlers } from "./EditionViewModelHandlers.js";

/** A chapter of the nomenclature, as the page loads it. An act may stand in the chapter's own paragraph. */
interface ChapterEntry {
  NgapChapter: string;
  NgapParagraphId: string;
}

interface ArticleEntry extends ChapterEntry {
  /**
   * Comes as number or string, so compare it only after conversion.
   */
  NgapArticleNumber: number | string;
}

/** The article "Acte particulier" of the chapter outside the nomenclature. */
const ACTE_PARTICULIER_NUMBER = 3;
/**
 * The first value refused: 1000 and above become 999.99.
 */
const coefficientLimit = 1000;
const largestCoefficient = 999.99;

/**
 * No price counts as not HN, so choosing HN as the very first code also leaves the nomenclature.
 */
const isHn = (price: AllowancePrice | null | undefined) => price?.AllowanceCode === AllowanceCode.HN;

/** The form of one act of the practice's table. */
export class NgapEditionViewModel extends EditionViewModel<Ngap> {
  /** The chapter of the acts outside the nomenclature. */
  static readonly HN_CHAPTER = "XX";

  /** The HAD and SSIAD paragraphs of nurses and physiotherapists, whose acts know no prior agreement ("AP"). */
  static readonly notWithApArticleId: readonly string[] = [
    "995B0E4B-6B18-4BC3-9567-665BCAF893C9",
    "5B79E722-32C0-4CC5-A97A-1A3BCF74F312",
    "33E92CDA-185A-48C9-9AFE-61ED7596230C",
    "C55B4B9F-FCBA-4034-9B01-6C44CA0D7832",
  ];

  /**
   * Belongs to the form and not to the record, which only stores the paragraph.
   */
  NgapChapter?: string | null;
  /** The chosen allowance code with its unit price. */
  ap?: AllowancePrice | null;
  ngapChapters: readonly ChapterEntry[] = [];
  ngapArticles: readonly ArticleEntry[] = [];

  constructor(act: object | null) {
    super(act, Ngap);
  }

  override initialize(handlers?: EditionViewModelHandlers | null): void {
    super.initialize(handlers);
    // Only null or undefined becomes 1; a stored 0 stays.
    if (this.model.UI_Quantity == null) this.setModel("UI_Quantity", 1);
    this.bind("change", ({ field }) => {
      // `ap` is no property of the record, so its changes are caught here and not in
      // `onPropertyChanged`.
      if (field !== "ap") return;
      this.change("uiGetPrice()");
      this.change("uiIsHnKey()");
    });
  }

  /** Places the act in its chapter; a new one starts outside the nomenclature. */
  initializeNgapArticles(chapters: readonly ChapterEntry[], articles: readonly ArticleEntry[]): void {
    this.ngapChapters = chapters;
    this.ngapArticles = articles;
    // The lists must be stored by now, as both branches search them. A saved act whose paragraph
    // is in neither list keeps the chapter the form had.
    if (this.model.isNew()) this.moveToHnChapter(this.getHnArticles()[0]);
    else this.set("NgapChapter", this.getNgapChapterFromParagraphId(this.model.NgapArticleId) ?? this.NgapChapter);
  }

  setAllowancePrice(price: AllowancePrice | null): void {
    // Compared before `ap` is replaced. From AMI to HN the act moves and its options are reset;
    // from HN to HN the user's entries stay.
    if (isHn(price) && !isHn(this.ap)) this.leaveNomenclature();
    this.set("ap", price);
  }

  private leaveNomenclature(): void {
    this.setModel("UI_Coefficient", 1);
    // Accepts 3 as well as "3".
    const isParticular = (article: ArticleEntry) => Number(article.NgapArticleNumber) === ACTE_PARTICULIER_NUMBER;
    this.moveToHnChapter(singleOrDefault(this.getHnArticles(), null, isParticular));
    this.model.UI_NightIncreaseForbidden = null;
    this.model.UI_PublicHolidayIncreaseForbidden = null;
    this.model.UI_TravelAllowanceForbidden = null;
    this.model.UI_AgreementRequired = null;
  }

  /**
   * Keeps the order of the page's list, on which the starting article of a new act depends.
   */
  private getHnArticles(): ArticleEntry[] {
    return this.ngapArticles.filter((article) => article.NgapChapter === NgapEditionViewModel.HN_CHAPTER);
  }

  /**
   * The chapter changes even when no article is given; the act then keeps its paragraph.
   */
  private moveToHnChapter(article: ArticleEntry | null | undefined): void {
    this.set("NgapChapter", NgapEditionViewModel.HN_CHAPTER);
    if (article) this.setModel("NgapArticleId", article.NgapParagraphId);
  }

  /**
   * Any other name falls through to the MAU and MCI rule, which ignores it.
   */
  override onPropertyChanged(name: string): void {
    if (name === "UI_Quantity") this.change("uiGetPrice()");
    else if (name === "UI_Coefficient") this.onCoefficientChanged();
    else if (name === "NgapArticleId") this.onArticleChanged();
    else this.onMauMciAllowanceChanged(name);
  }

  /** A corrected value comes back here, and then refreshes the price. */
  private onCoefficientChanged(): void {
    // An empty coefficient counts as 0 and only refreshes the price. For 1000, the first call sets
    // 999.99, and the call this causes announces the price.
    const coefficient = this.model.UI_Coefficient ?? 0;
    if (coefficient >= coefficientLimit) this.setModel("UI_Coefficient", largestCoefficient);
    else if (coefficient < 0) this.setModel("UI_Coefficient", 0);
    else this.change("uiGetPrice()");
  }

  private onArticleChanged(): void {
    // An agreement already ticked must go when the new paragraph knows none, or it would be saved
    // with the act.
    if (this.model.UI_AgreementRequired && !this.uiIsApPossible()) this.setModel("UI_AgreementRequired", false);
    this.change("uiIsApPossible()");
  }

  /** The two increases exclude each other: the one ticked last wins. */
  onMauMciAllowanceChanged(name: string): void {
    // Also ends the recursion: once one of the two is cleared, the call this causes stops here.
    if (!this.model.UI_AddMauAllowance || !this.model.UI_AddMciAllowance) return;
    if (name === "UI_AddMauAllowance") this.setModel("UI_AddMciAllowance", false);
    if (name === "UI_AddMciAllowance") this.setModel("UI_AddMauAllowance", false);
  }

  /**
   * False for a chapter that has only its own paragraph, and while no chapter is chosen.
   */
  isAnyArticlesUnderChapter(): boolean {
    return this.NgapChapter != null && this.ngapArticles.some((article) => article.NgapChapter === this.NgapChapter);
  }

  getNgapChapterIdFromNgapChapter(chapter: string | null): string | null {
    return singleOrDefault(this.ngapChapters, null, (entry) => entry.NgapChapter === chapter)?.NgapParagraphId ?? null;
  }

  /**
   * Articles are searched first, then the chapters' own paragraphs. The identifiers must match
   * exactly, case included.
   */
  getNgapChapterFromParagraphId(paragraphId: string | null): string | null {
    const findIn = (entries: readonly ChapterEntry[]) =>
      singleOrDefault(entries, null, (entry) => entry.NgapParagraphId === paragraphId);
    return (findIn(this.ngapArticles) ?? findIn(this.ngapChapters))?.NgapChapter ?? null;
  }

  /**
   * Shows "0.00 €" for an invalid quantity or coefficient, and a price not yet chosen counts as 0.
   * Two acts at 3.15 with coefficient 1.5 give "9.46 €".
   */
  uiGetPrice(): string {
    const { UI_Quantity, UI_Coefficient } = this.model;
    const isValid = this.isQuantityValid() && this.isCoefficientValid();
    const price = isValid ? getCotationPrice(UI_Quantity ?? 0, this.ap?.Price ?? 0, UI_Coefficient ?? 0) : 0;
    return `${price.toFixed(2)} €`;
  }

  uiIsApPossible(): boolean {
    const article = this.ngapArticles.find((entry) => entry.NgapParagraphId === this.model.NgapArticleId);
    // An unknown paragraph allows the agreement. The list is in upper case, hence the conversion.
    return !article || !NgapEditionViewModel.notWithApArticleId.includes(article.NgapParagraphId.toUpperCase());
  }

  uiIsHnKey(): boolean {
    return isHn(this.ap);
  }

  isQuantityValid(): boolean {
    return (this.model.UI_Quantity ?? 0) > 0;
  }

  isCoefficientValid(): boolean {
    const coefficient = this.model.UI_Coefficient ?? 0;
    // An act based on HN passes with any coefficient, even 0 or none; others need more than 0 and
    // less than 1000.
    return (coefficient > 0 && coefficient < coefficientLimit) || this.model.isHnBased();
  }
}
