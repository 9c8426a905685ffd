import { NotImplementedException } from "../../foundation/exceptions/NotImplementedException.js";
import type { ScanPageModel } from "../../records/documents/scanPages.js";
import type { Hp } from "../../records/people/professionals/Hp.js";
import type { HpExecute } from "../../records/people/professionals/HpExecute.js";
import type { Locality } from "../../records/places/Locality.js";
import { globals } from "../../shared.js";

export interface CodeCombo {
  enable(isEnabled: boolean): void;
  reload(): void;
}

export interface ColorPalette {
  /** In or out, at the left. */
  slide(isShown: boolean, milliseconds: number): void;
}

export interface LocalityOptions {
  placeholder: string;
  /** Null when the user clears the combo. */
  onChange(locality: Locality | null): void;
}

/** The editor of the replacement periods stays open until `complete` is called with true. */
export type ReplacementsCallback = (links: HpExecute[], complete: (success: boolean) => void) => void;

/**
 * What the web page of a professional's record brings, as `kelm.hp`. Each widget is built on the element of the top
 * popup that its selector names, and keeps its value in the member that the page's markup binds.
 */
export interface HpPageComponents {
  createLocalityCombo(selector: string, options: LocalityOptions): { clearText(): void };
  createSpecialityCombo(selector: string): CodeCombo;
  createRegionCodeCombo(selector: string): CodeCombo;
  createZikCombo(selector: string): CodeCombo;
  /** Its list follows the record's conventional code. It stays closed while `mayOpen` says no. */
  createZidCombo(selector: string, hp: Hp, mayOpen: () => boolean): CodeCombo;
  /** Its list follows the record's invoicing number. */
  createConventionalCodeCombo(selector: string, hp: Hp, mayOpen: () => boolean): CodeCombo;
  createColorPalette(selector: string, options: { colors: string[]; tileSize: number; columns?: number }): ColorPalette;

  ReplacementManager: { open(hp: Hp, flag: false, onSaved: ReplacementsCallback): void };
  /** Lets the user move professionals between two lists, and edits `attached` in place. */
  SwitchListModel: new (
    available: Hp[],
    attached: Hp[],
  ) => object;
  /** It returns the images as Base64 texts. */
  ScanSignaturePageModel: new (
    hpId: string | null,
  ) => ScanPageModel<readonly string[]>;
  /** The support article on the secure health messaging (MSSanté). */
  mssHelpUrl: string;
}

export function hpPageComponents(): HpPageComponents {
  const components = globals.kelm?.hp;
  if (!components) throw new NotImplementedException("Cette application n'affiche pas la fiche d'un professionnel.");
  return components;
}
