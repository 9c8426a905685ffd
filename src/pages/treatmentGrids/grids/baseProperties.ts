import { eSpecialityCodeHelper } from "../../../codes/people/professionals/eSpecialityCodeHelper.js";

/** Physiotherapists' acts have longer names and codes, and their grid fewer columns. */
export const bySpeciality = (likeKine: number, others: number): number =>
  eSpecialityCodeHelper.isLikeKine() ? likeKine : others;

/** The titles and widths, in pixels, of the columns that all grids of acts share. */
export const baseProperties = {
  HOUR_COLUMN_TITLE: "Heure",
  HOUR_COLUMN_WIDTH: () => bySpeciality(90, 50),
  HOUR_COLUMN_WIDTH_EDITING: 90,
  IFD_COLUMN_TITLE: "IFD",
  IFD_COLUMN_WIDTH: 165,
  COTATION_COLUMN_TITLE: "Cotation",
  COTATION_COLUMN_WIDTH: () => bySpeciality(170, 115),
  COTATION_COLUMN_WIDTH_EDITING: () => bySpeciality(170, 135),
  NGAP_COLUMN_TITLE: "Acte",
  NGAP_COLUMN_WIDTH: () => bySpeciality(220, 180),
  NGAP_COLUMN_WIDTH_EDITING: () => bySpeciality(220, 250),
  MAX_GRID_WIDTH: 915,
} as const;
