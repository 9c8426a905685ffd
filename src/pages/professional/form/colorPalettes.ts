import { query, type Searchable } from "../../../platform/elements.js";
import type { HpEditionViewModel } from "../HpEditionViewModel.js";
import { hpPageComponents } from "../HpPageComponents.js";
import { emptyColor, freeColors, offeredColorCount } from "./agendaColors.js";

const tileSize = 19;
const slideMilliseconds = 500;

/** Offers the free colours and the record's own, which it takes out of `usedColors`. */
export function createColorPalettes(form: HpEditionViewModel, usedColors: string[], page: Searchable): void {
  const ownColor = form.model.AgendaColor || emptyColor;
  // Only once: a second time it is someone else's too.
  if (usedColors.includes(ownColor)) usedColors.splice(usedColors.indexOf(ownColor), 1);
  const { main, additional } = freeColors(usedColors);
  form.setModel("AgendaColor", ownColor);

  const components = hpPageComponents();
  components.createColorPalette("#ps-colorpicker", { colors: main, tileSize });
  const palette = components.createColorPalette("#additionnalColors", {
    colors: additional,
    tileSize,
    columns: offeredColorCount,
  });
  const showButton = query("#showAddColorBt", page);
  const hideButton = query("#hideAddColorBt", page);
  const showAdditional = (isShown: boolean) => {
    palette.slide(isShown, slideMilliseconds);
    if (showButton) showButton.hidden = isShown;
    // Without a main colour, nothing would be left to choose.
    if (hideButton) hideButton.hidden = !isShown || !main.length;
  };
  showButton?.addEventListener("click", () => showAdditional(true));
  hideButton?.addEventListener("click", () => showAdditional(false));
  if (!main.length || additional.includes(ownColor)) showAdditional(true);
}
