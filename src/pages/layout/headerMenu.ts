/*
 * Gives the header's menu its behaviour: the mass invoicing button, the look of nested menus, a
 * key combination for the trace and the links of the fiscal year. Everything is attached in one
 * call of `wireHeaderMenu`, and an element that the page lacks is passed over. It should run once
 * per page, since a second call would attach the listeners again.
 */
import { type HtmlElement, onPageEvent, query, queryAll } from "../../platform/elements.js";
import { kelmLogger } from "../../services/widgets/KelmLogger.js";
import { globals } from "../../shared.js";

/** The popups of the accountancy pages, which bring them as `KelmTools.ComptaHelper`. */
export interface AccountancyPopups {
  openExportFecPopup(): void;
  openAccountancyWritingValidationPopup(): void;
  openFiscalYearUnclosingPopup(): void;
}

const keyCodeOfL = 76;
/** The entries of the menu are slanted. */
const menuSlant = 22;

export function wireHeaderMenu(): void {
  query("#massInvoicingBt")?.addEventListener("click", () => globals.kelm?.ui?.Helper.openMassInvoicing(() => {}));
  for (const menu of queryAll(".big-menu .big-menu")) {
    menu.classList.remove("big-menu");
    menu.classList.add("submenu");
  }
  offerTrace();
  wireFiscalYear();
}

/** Ctrl+Alt+Shift+L tells the support which server a user is on. */
function offerTrace(): void {
  // Logged at once, so that the line is already there when the keys ask for the trace.
  kelmLogger.log(`Page chargée par ${globals.KelmConfig.serverName}`);
  onPageEvent("keyup", ({ ctrlKey, altKey, shiftKey, keyCode }) => {
    if (ctrlKey && altKey && shiftKey && keyCode === keyCodeOfL) kelmLogger.show();
  });
}

/** Only the accountancy pages have a fiscal year in their configuration. */
function wireFiscalYear(): void {
  const { fiscalYear } = globals.KelmConfig;
  if (!fiscalYear) return;
  const menu = query("#fiscalYearMenu");
  // A configuration without a chosen fiscal year hides the menu, and its links get no listeners.
  if (!fiscalYear.fiscalYearId) {
    if (menu) menu.hidden = true;
    return;
  }
  openOnClick(query("#exportFecLink"), "openExportFecPopup");
  openOnClick(query("#accountancyWritingValidationLink"), "openAccountancyWritingValidationPopup");
  // The offset is relative to the right part of the header: an entry at 300 and a right part at
  // 100 give 222px.
  if (menu) menu.style.left = `${leftOf("#fiscalYearMenuLi") - leftOf("#headerRightPart") + menuSlant}px`;
  if (fiscalYear.closingDate) showAsClosed();
}

/**
 * The link that closes the year now reopens it, with a new text and a popup to match.
 */
function showAsClosed(): void {
  for (const link of queryAll(".disabledLinkIfFiscalYearClosed")) link.classList.add("disabled");
  const closingLink = query("#fiscalYearClosingLink");
  if (closingLink) closingLink.textContent = "Déclôture de l'exercice";
  openOnClick(closingLink, "openFiscalYearUnclosingPopup");
}

const leftOf = (selector: string) => query(selector)?.getBoundingClientRect().left ?? 0;

function openOnClick(link: HtmlElement | null, popup: keyof AccountancyPopups): void {
  link?.addEventListener("click", (event) => {
    event.preventDefault();
    // The helper is looked up at the click, so it may arrive after the wiring. Without it the
    // click does nothing, not even follow the link.
    globals.KelmTools.ComptaHelper?.[popup]();
  });
}
