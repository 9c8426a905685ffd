/** How far a page has come in loading its editing context. */
export class EditingContextLoadingState {
  done: unknown[] = [];
  isLoading = false;
  showLoading = false;
}
