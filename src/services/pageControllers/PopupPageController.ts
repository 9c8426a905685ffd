/** Base of the controllers of popup pages. The apps show no page of the engine, so there is nothing to bind. */
export class PopupPageController {
  isModelInitialized(): boolean {
    return false;
  }

  inPopup(): boolean {
    return false;
  }

  /** There is no page to add the button to. */
  _addActionButton(_title: string, _inPopup: boolean, _onClick: () => void): null {
    return null;
  }
}
