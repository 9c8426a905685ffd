/** A paragraph of the nomenclature. */
export class NgapArticle {
  NgapChapter = "";
  Designation = "";
}
