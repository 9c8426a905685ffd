import { sum } from "../../foundation/lists/ordering.js";

/** One of `count` pictures, from 1: a name always gets the same one, and nothing has to be stored. */
export const pictureNumber = (name: string, count: number): number =>
  (sum(name.split("").map((character) => character.charCodeAt(0))) % count) + 1;
