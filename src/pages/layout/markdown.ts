import { escapeText } from "../../foundation/texts/escapeText.js";
import { toHtmlBr } from "../../foundation/texts/lines.js";
import { globals } from "../../shared.js";

export interface MarkdownRenderer {
  render(markdown: string): string;
}

/** Any other kind of address could run a script. */
export const isWebAddress = (url: string): boolean => /^https?:\/\//i.test(url);

const addressAttribute = /\s(?:href|src)=(["'])(.*?)\1/gis;

/** Markdown as markup that brings no tags of its own and only links to the web. Without a renderer it stays text. */
export function renderMarkdown(markdown: string | null, renderer = globals.TheMarkdownRenderer): string {
  if (!renderer) return toHtmlBr(escapeText(markdown));
  // ">" and "&" stay: they mean something in Markdown, and open no tag.
  return renderer
    .render((markdown ?? "").replaceAll("<", "&lt;"))
    .replace(addressAttribute, (attribute, _quote, url: string) => (isWebAddress(url) ? attribute : ""));
}
