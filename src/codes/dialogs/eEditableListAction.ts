/** What is done with an element of a list; flags. An edit popup has one of them as its mode. */
export enum eEditableListAction {
  None = 0,
  Edit = 1,
  Copy = 2,
  Delete = 4,
  New = 8,
  Consult = 16,
}
