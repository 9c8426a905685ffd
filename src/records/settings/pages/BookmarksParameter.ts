/*
 * Gives the bookmarks their parameter type, from which the inherited show derives the page and
 * save addresses.
 */
import { ParameterType } from "../../../codes/runtime/ParameterType.js";
import { OutsideKelmConfigParameter } from "./OutsideKelmConfigParameter.js";

/** The user's bookmarks. */
export class BookmarksParameter extends OutsideKelmConfigParameter {
  getParameterType(): ParameterType {
    return ParameterType.BookmarksParameter;
  }
}
