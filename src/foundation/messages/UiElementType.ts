/** The kind of an interface element that a popup context holds. */
export enum UiElementType {
  ButtonInfo = 0,
  ProgressBar = 1,
}
