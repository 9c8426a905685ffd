import type { HtmlElement, PageEvent } from "./elements.js";
import { pageDocument } from "./page.js";

let isEnded = false;
/** What a field does when the mouse leaves it comes between a press and its click, which then isn't a new one. */
let isEndedSincePress = false;
let openPlace: HtmlElement | null = null;

/**
 * For a click that does something once: it opens, closes, removes or goes on. The further clicks of a double click would
 * fall on what it has moved beneath the mouse, and Enter that is held down clicks on and on. They are dropped until the
 * user presses anew, unless they fall in `place`.
 */
export function endClick(place: HtmlElement | null = null): void {
  isEnded = true;
  isEndedSincePress = true;
  openPlace = place;
  // A listener that is there already isn't added again.
  for (const [name, listener] of Object.entries(listeners)) {
    pageDocument()?.addEventListener(name, listener as (event: unknown) => void, true);
  }
}

const listeners: Readonly<Record<string, (event: PageEvent) => void>> = {
  // A widget may keep the page from hearing "mousedown", but not from this.
  pointerdown() {
    isEndedSincePress = false;
  },
  mousedown: hearClick,
  click: hearClick,
  keydown(event) {
    if (!event.repeat) isEnded = false;
    else if (event.key === "Enter") dropIfEnded(event);
  },
};

/** The keyboard's clicks and those of scripts aren't counted, and pass. */
function hearClick(event: PageEvent): void {
  if (event.detail === 1) isEnded = isEndedSincePress;
  else if (event.detail) dropIfEnded(event);
}

function dropIfEnded(event: PageEvent): void {
  if (!isEnded || openPlace?.contains(event.target)) return;
  event.preventDefault();
  event.stopPropagation();
}
