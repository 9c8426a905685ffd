/*
 * Wraps a content element in a container, puts a link above it and folds or unfolds it at each
 * click. The content's `data-state` attribute is the only record of the state: texts, icon and
 * visibility are all derived from it. A click flips that attribute, writes it to the model if a
 * path is given, then redraws. The model is read once, during construction.
 */
import { appendElement, createElement, type HtmlElement, setAttributes } from "../../../platform/elements.js";
import { assignMember, readPath, writePath } from "../../../platform/paths.js";
import { attachWidget } from "../getWidget.js";
import { slideToggle, visible } from "../UI.js";

type State = "collapsed" | "expanded";

const iconClasses: Readonly<Record<State, string>> = {
  collapsed: "qfx-chevron-down little-button-openacc",
  expanded: "qfx-chevron-up little-button-closeacc",
};

/**
 * A panel that a button folds. The content's data attributes give the button's texts, and the state or the path
 * that holds it in the model. The model follows the panel, never the other way round.
 */
export class Collapsible {
  readonly COLLAPSED = "collapsed";
  readonly EXPANDED = "expanded";
  private readonly button: HtmlElement;
  private readonly texts: Readonly<Record<State, HtmlElement>>;
  private readonly stateExpression: string | undefined;

  constructor(
    private readonly content: HtmlElement,
    private readonly model: object,
  ) {
    attachWidget(content, this);
    const container = createElement("div", { className: "collapsibleContainer" });
    // The container takes the content's place in the page before the content moves into it, below
    // the button.
    content.after(container);
    this.button = setAttributes(appendElement(container, "a", { className: "svg-button" }), { href: "#" });
    this.texts = { collapsed: appendElement(this.button, "span"), expanded: appendElement(this.button, "span") };
    container.append(content);
    this.button.addEventListener("click", (event) => {
      event.preventDefault();
      this.onToggle();
    });
    this.stateExpression = content.dataset.stateExpression;
    // A truthy value at the path means collapsed. Without a path, `data-state` decides, and
    // anything but "collapsed", even a missing attribute, counts as expanded.
    if (this.stateExpression) this.state(readPath(model, this.stateExpression) ? this.COLLAPSED : this.EXPANDED);
    this.applyState(true);
  }

  /** Whether the panel is collapsed, after storing the state where one is given. */
  state(state?: State): boolean {
    if (state) this.content.dataset.state = state;
    return this.content.dataset.state === this.COLLAPSED;
  }

  /**
   * Flips the attribute first; the model then receives true for collapsed and false for expanded,
   * the same sense in which the constructor reads it.
   */
  toggleState(): void {
    const isCollapsed = this.state(this.state() ? this.EXPANDED : this.COLLAPSED);
    if (!this.stateExpression) return;
    writePath(this.model, this.stateExpression, (holder, name) => assignMember(holder, name, isCollapsed));
  }

  setButtonsText(): void {
    this.setButtonText(this.COLLAPSED);
    this.setButtonText(this.EXPANDED);
  }

  /**
   * A declared binding wins over a fixed text: the span only receives it as `data-bind` and its
   * text is left alone. With neither attribute, the text is empty.
   */
  setButtonText(state: State): void {
    const binding = this.getBindingText(state);
    if (binding) this.texts[state].setAttribute("data-bind", binding);
    else this.texts[state].textContent = this.getText(state);
  }

  getBindingText(state: State): string {
    return this.content.getAttribute(`data-${state}-bind`) ?? "";
  }

  getText(state: State): string {
    return this.content.getAttribute(`data-${state}-text`) ?? "";
  }

  setButtonsVisibility(): void {
    this.texts.collapsed.style.display = this.state() ? "inline" : "none";
    this.texts.expanded.style.display = this.state() ? "none" : "inline";
  }

  getClass(): string {
    return iconClasses[this.state() ? this.COLLAPSED : this.EXPANDED];
  }

  /**
   * The old icon classes must go before the state flips, because getClass() answers for the
   * current state; afterwards it would name the new ones and leave the old in place.
   */
  onToggle(): void {
    this.button.classList.remove(...this.getClass().split(" "));
    this.toggleState();
    this.applyState();
  }

  /**
   * At the start the texts are set and the content is shown or hidden directly; later calls slide
   * it.
   */
  applyState(isAtInit = false): void {
    if (isAtInit) this.setButtonsText();
    this.setButtonsVisibility();
    this.button.classList.add(...this.getClass().split(" "));
    const show = isAtInit ? visible : slideToggle;
    show(this.content, !this.state());
  }
}
