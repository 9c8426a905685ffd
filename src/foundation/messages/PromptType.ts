/** What an interrupted server reply asks the user for. */
export enum PromptType {
  String = 0,
  Boolean = 1,
}
