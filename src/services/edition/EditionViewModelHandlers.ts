import { ArgumentNullException } from "../../foundation/exceptions/ArgumentNullException.js";

/** How a page hears of changes, after the view model has reacted to them. */
export interface EditionViewModelHandlers {
  /** A member of the edited record. */
  onModelPropertyChanged?(name: string): void;
  /** A member of the view model itself. */
  onVmPropertyChange?(name: string): void;
}

/** Handlers that call those of `source`, then the added ones. */
export function mergeEditionViewModelHandlers(
  source: EditionViewModelHandlers | null | undefined,
  added: EditionViewModelHandlers | null,
): EditionViewModelHandlers {
  if (!added) throw new ArgumentNullException("_new");
  if (!source) return added;
  const callBoth = (handler: keyof EditionViewModelHandlers) => (name: string) => {
    source[handler]?.(name);
    added[handler]?.(name);
  };
  return {
    onModelPropertyChanged: callBoth("onModelPropertyChanged"),
    onVmPropertyChange: callBoth("onVmPropertyChange"),
  };
}
