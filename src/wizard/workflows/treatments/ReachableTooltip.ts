import { Tooltip } from "../../../services/widgets/menus/Tooltip.js";

/** Stays while the mouse is on it, so that a link in it can be followed. */
export class ReachableTooltip extends Tooltip {
  override show(): void {
    super.hide();
    super.show();
    const bubble = this.element.nextElementSibling;
    if (!bubble) return;
    bubble.style.pointerEvents = "auto";
    bubble.addEventListener("mouseleave", () => this.hide());
  }

  /** The mouse needs a moment to get there. */
  override hide(): void {
    setTimeout(() => {
      const isInUse = this.element.matches(":hover, :focus") || this.element.nextElementSibling?.matches(":hover");
      if (!isInUse) super.hide();
    }, 300);
  }
}
