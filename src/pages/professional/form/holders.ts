import { untilClosed } from "../../../foundation/messages/clickHandlers.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import type { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { ObservableArray } from "../../../platform/ObservableArray.js";
import type { Hp } from "../../../records/people/professionals/Hp.js";
import { HpExecute } from "../../../records/people/professionals/HpExecute.js";
import { PopupSavePageContext } from "../../../services/popups/PopupSavePageContext.js";
import { pushAndOpenWaitPopup } from "../../../services/popups/WaitPopupMessageStackManager.js";
import { getAllHp } from "../../../services/professionals/HpManager.js";
import { globals } from "../../../shared.js";
import type { EditHpPageController } from "../EditHpPageController.js";
import { hpPageComponents } from "../HpPageComponents.js";

/** Loads the practice's professionals and gives each link its holder. A failure is shown, and nothing follows it. */
export function loadHolders(this: EditHpPageController, onLoaded?: (hps: Hp[]) => void): void {
  const take = (failure: MessageBoxInfo | null, loaded: Hp[] | null) => {
    if (failure) return showAndCallback(failure);
    const hps = loaded ?? [];
    this.allHps = hps;
    for (const link of this.hp.HpExecutePhysicals ?? []) setPropertyValue(link, "HolderHp", holderOf(link, hps));
    onLoaded?.(hps);
  };
  pushAndOpenWaitPopup("Chargement...", take, (close) => getAllHp(true, false, close));
}

const holderOf = (link: HpExecute, hps: readonly Hp[]): Hp | null =>
  hps.find(({ Id }) => Id === link.HolderHpId) ?? link.HolderHp ?? null;

/** Lets the user choose for whom an executor works. Without the list, the popup would show none of the links. */
export function onEditTitulaireAndExecute(this: EditHpPageController): void {
  if (this.allHps) openHoldersPopup(this.hp, this.allHps);
  else this.loadHolders((hps) => openHoldersPopup(this.hp, hps));
}

function openHoldersPopup(hp: Hp, hps: readonly Hp[]): void {
  const links = [...(hp.HpExecutePhysicals ?? [])];
  const available = hps.filter((other) => other.isTitular() && !other.IsInactive && other.Id !== hp.Id);
  const attached = new ObservableArray(links.flatMap((link) => holderOf(link, hps) ?? []));
  // The user can't have removed what the popup couldn't show.
  const unshown = links.filter((link) => !holderOf(link, hps));

  const popup = new PopupSavePageContext();
  popup.url = "Hp/EditTitulaireAndExecute";
  popup.model = new (hpPageComponents().SwitchListModel)(new ObservableArray(available), attached);
  popup.onOk = untilClosed((close) => {
    const chosen = [...new Set(attached)].map((holder) => linkTo(holder, links));
    setPropertyValue(hp, "HpExecutePhysicals", [...chosen, ...unshown]);
    close(true);
  });
  globals.ThePopupManager.openPopup(popup);
}

/** A holder who stays keeps their link, and so its identity and its replacement periods. */
const linkTo = (holder: Hp, links: readonly HpExecute[]): HpExecute =>
  links.find(({ HolderHpId }) => HolderHpId === holder.Id) ??
  Object.assign(new HpExecute(), { HolderHpId: holder.Id, HolderHp: holder });

/** A titular's links are those to their substitutes; anyone else's those to their holders. */
export function editReplacements(this: EditHpPageController, onSaved?: () => void): void {
  const { hp } = this;
  hpPageComponents().ReplacementManager.open(hp, false, ([...links], complete) => {
    setPropertyValue(hp, hp.isTitular() ? "HpExecutePhysicals" : "HpExecuteHolders", []);
    setPropertyValue(hp, hp.isTitular() ? "HpExecuteHolders" : "HpExecutePhysicals", links);
    complete(true);
    onSaved?.();
  });
}
