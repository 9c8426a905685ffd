import {
  appendElement,
  focusedIn,
  type HtmlElement,
  type PageEvent,
  query,
  setAttributes,
} from "../../../platform/elements.js";
import { endClick } from "../../../platform/endClick.js";
import type { Grid, SortDirection } from "./Grid.js";
import type { GridColumn } from "./GridOptions.js";
import { cellsOf, visibleCellsOf } from "./GridTables.js";

/** Gives a grid the clicks and keys that its options ask for. */
export function listenToUser<Item extends object>(grid: Grid<Item>): void {
  const { body, headerRow } = grid.tables;
  body.addEventListener("click", ({ target }) => {
    const cell = cellAround(grid, target);
    if (cell) grid.editCell(cell);
  });
  closeLeftCells(grid);
  for (const header of cellsOf(headerRow)) {
    const column = grid.columnOf(header);
    if (grid.options.sortable && column?.field && column.sortable !== false) sortOnClick(grid, header, column);
    if (grid.options.resizable && column) addResizeHandle(grid, header, column);
  }
  if (grid.options.navigatable) listenToKeys(grid);
}

const cellAround = <Item extends object>(grid: Grid<Item>, target: HtmlElement): HtmlElement | undefined =>
  cellsOf(grid.rowOf(grid.dataItem(target))).find((cell) => cell.contains(target));

/**
 * Closing a cell moves the columns and what is below the grid, and a click only counts where it was pressed. So a
 * pressed mouse is waited for.
 */
function closeLeftCells<Item extends object>(grid: Grid<Item>): void {
  const { body } = grid.tables;
  const page = query("html");
  let isPressed = false;
  let isClicked = false;
  const onClick = () => {
    isClicked = true;
  };
  body.addEventListener("click", onClick, { capture: true });
  const onPressed = (event: PageEvent) => {
    const { target } = event;
    const [open, pressed] = [grid.editedCell, cellAround(grid, target)];
    if (!open) return;
    listen();
    if (open.contains(target)) return;
    // The open cell keeps the keyboard: what it hands over with that may move the others before the click.
    if (pressed) event.preventDefault();
    isPressed = true;
    isClicked = false;
    const close = () => {
      if (open === grid.editedCell && (pressed || !focusedIn(open))) grid.closeCell();
    };
    const release = (event: PageEvent) => {
      isPressed = false;
      const box = event.target.matches("input") ? event.target : null;
      // Closing shows the item's state in a box, which the click then changes.
      if (!pressed || box) close();
      box?.focus();
      const isReleasedThere = pressed?.contains(event.target);
      setTimeout(() => {
        // A text that the entry has changed was drawn anew under the mouse, and gets no click.
        if (isReleasedThere && !isClicked) pressed?.click();
        close();
      });
    };
    // The mouse may have been drawn out of the grid.
    page?.addEventListener("mouseup", release, { once: true });
  };
  // The page outlives its grids, so it is only listened to while a cell is open.
  const listen = () => page?.addEventListener("mousedown", onPressed, { capture: true, once: true });
  grid.bind("edit", ({ cell }) => {
    listen();
    // The cell has moved the others.
    endClick(cell);
  });
  body.addEventListener("focusout", ({ target, relatedTarget = null }) => {
    const cell = grid.editedCell;
    if (!isPressed && cell?.contains(target) && !cell.contains(relatedTarget)) grid.closeCell();
  });
}

const nextDirections: Readonly<Record<SortDirection, SortDirection | null>> = {
  ascending: "descending",
  descending: null,
};

function sortOnClick<Item extends object>(grid: Grid<Item>, header: HtmlElement, column: GridColumn<Item>): void {
  header.addEventListener("click", () =>
    grid.sort(column, grid.sorting?.column === column ? nextDirections[grid.sorting.direction] : "ascending"),
  );
}

const narrowestColumn = 10;

function addResizeHandle<Item extends object>(grid: Grid<Item>, header: HtmlElement, column: GridColumn<Item>): void {
  header.style.position = "relative";
  const handle = setAttributes(appendElement(header, "span", { className: "resize-handle" }), {
    style: "position: absolute; inset: 0 0 0 auto; width: 5px; cursor: col-resize; touch-action: none",
  });
  let isDragged = false;
  handle.addEventListener("pointerdown", ({ pointerId = 0 }) => {
    isDragged = true;
    handle.setPointerCapture(pointerId);
  });
  handle.addEventListener("lostpointercapture", () => {
    isDragged = false;
  });
  handle.addEventListener("pointermove", ({ clientX = 0 }) => {
    if (!isDragged) return;
    column.width = Math.max(Math.round(clientX - header.getBoundingClientRect().left), narrowestColumn);
    grid.setColumnWidth(grid.visibleColumns().indexOf(column), column.width);
  });
  // The end of a drag is no request to sort.
  handle.addEventListener("click", (event) => event.stopPropagation());
}

/** The visible cells after one, or before it with the nearest first, through all rows. */
export function cellsBeyond<Item extends object>(
  grid: Grid<Item>,
  cell: HtmlElement | null,
  isBackward: boolean,
): HtmlElement[] {
  const cells = grid.rows().flatMap(visibleCellsOf);
  if (isBackward) cells.reverse();
  return cells.slice(cell ? cells.indexOf(cell) + 1 : 0);
}

function listenToKeys<Item extends object>(grid: Grid<Item>): void {
  const { table } = grid.tables;
  table.setAttribute("tabindex", "0");
  table.addEventListener("focus", ({ relatedTarget = null }) => {
    const [first] = cellsBeyond(grid, null, false);
    if (first && !table.contains(relatedTarget)) grid.setCurrentCell(first);
  });
  table.addEventListener("keydown", (event) => {
    if (event.key === "Tab") onTab(grid, event);
    else if (!grid.editedCell) onArrow(grid, event);
  });
  listenToEnter(grid);
}

/** At either end the key is the browser's, which leaves the grid. */
function onTab<Item extends object>(grid: Grid<Item>, event: PageEvent): void {
  const [next] = cellsBeyond(grid, grid.currentCell, event.shiftKey ?? false);
  if (!next) {
    grid.closeCell();
    return;
  }
  event.preventDefault();
  grid.editCell(next);
}

const arrows: Readonly<Record<string, readonly [rows: number, cells: number]>> = {
  ArrowUp: [-1, 0],
  ArrowDown: [1, 0],
  ArrowLeft: [0, -1],
  ArrowRight: [0, 1],
};

function onArrow<Item extends object>(grid: Grid<Item>, event: PageEvent): void {
  const [move, cell] = [arrows[event.key ?? ""], grid.currentCell];
  if (!move || !cell?.parentElement) return;
  event.preventDefault();
  const rows = grid.rows();
  const row = rows[rows.indexOf(cell.parentElement) + move[0]];
  const next = visibleCellsOf(row)[visibleCellsOf(cell.parentElement).indexOf(cell) + move[1]];
  if (!next) return;
  grid.setCurrentCell(next);
  grid.select(row);
}

/** Enter opens or closes the current cell when it is released, after the editor has heard of it. */
function listenToEnter<Item extends object>(grid: Grid<Item>): void {
  // An Enter that was pressed elsewhere, as on a link that opens a cell, is released in the grid too.
  let isPressedHere = false;
  grid.tables.table.addEventListener("keydown", (event) => {
    isPressedHere = event.key === "Enter" && !event.target.matches("a, button, textarea");
    if (isPressedHere) event.preventDefault();
  });
  grid.tables.table.addEventListener("keyup", ({ key }) => {
    if (key !== "Enter" || !isPressedHere) return;
    isPressedHere = false;
    if (grid.editedCell) grid.closeCell();
    else if (grid.currentCell) grid.editCell(grid.currentCell);
  });
}
