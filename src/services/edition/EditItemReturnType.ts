/** In which form the server sends a saved record back. */
export enum EditItemReturnType {
  Entity = 0,
  ListItem = 1,
}
