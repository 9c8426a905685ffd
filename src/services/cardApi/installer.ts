import { eClientOs, eClientOsHelper } from "../../codes/runtime/eClientOs.js";
import { goToAddress } from "../../platform/page.js";
import { globals } from "../../shared.js";

export { compareVersionNumber } from "../../codes/runtime/compareVersionNumber.js";

// The first versions of the workstation's SESAM-Vitale services that can...

/** ...ask ADRi for rights, with the unsigned assertion that it wants from all but pharmacists. */
export const ADRI_SERVICE_VERSION = "5.0";
/** ...update the certificates. */
export const MAJ_CERTIFICAT_MIN_VERSION = "3.0.10";
/** ...find the PC/SC readers by themselves. */
export const PCSC_DISCOVER_VERSION = "4.0.1";

/** Makes the browser download the installer of those services. */
export function downloadKelmServer(): void {
  const os = eClientOsHelper.getHostOs();
  if (os === eClientOs.Unknown) {
    globals.TheNotifier.warning(
      "Impossible d'identifier votre système d'exploitation pour télécharger l'installation.",
    );
    return;
  }
  goToAddress(globals.KelmConfig.buildUrlFromController(`/Installer/DownloadKelmServer?_os=${os}`));
  globals.TheNotifier.info("Le téléchargement va démarrer dans quelques secondes...");
}
