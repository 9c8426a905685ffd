import { escapeText } from "../../foundation/texts/escapeText.js";
import { toHtmlBr } from "../../foundation/texts/lines.js";
import { globals } from "../../shared.js";

export interface MarkdownRenderer {
  render(markdown: string): string;
}

/** Any other kind of address could run a script. */
export const isWebAddress = (url: string): boolean => /^https?:\/\//i.test(url);

/** A whole tag, in whose quoted values anything may stand; or else a "<" that opens none. */
const tags = /<(\/?[a-z][\w-]*)((?:"[^"]*"|'[^']*'|[^"'>])*)>|</gi;
const attributes = /([\w:-]+)(?:\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"']+)))?/g;

/** Markdown as markup that brings no tags of its own and only links to the web. Without a renderer it stays text. */
export function renderMarkdown(markdown: string | null, renderer = globals.TheMarkdownRenderer): string {
  if (!renderer) return toHtmlBr(escapeText(markdown));
  // ">" and "&" stay: they mean something in Markdown, and open no tag.
  return renderer.render((markdown ?? "").replaceAll("<", "&lt;")).replace(tags, writeTag);
}

/** Each tag is written anew, so that no browser can read it in another way than this filter. */
function writeTag(_tag: string, name?: string, content = ""): string {
  if (!name) return "&lt;";
  if (name.startsWith("/")) return `<${name}>`;
  const kept = [...content.matchAll(attributes)].map(([, attribute = "", quoted, singleQuoted, bare]) =>
    writeAttribute(attribute, quoted ?? singleQuoted ?? bare),
  );
  return `<${name}${kept.join("")}${content.endsWith("/") ? " /" : ""}>`;
}

/** Renderers differ in how well they encode a quote, behind which a text could bring an event handler. */
function writeAttribute(name: string, value?: string): string {
  const isAddress = /\b(?:href|src)$/i.test(name);
  if (/^on/i.test(name) || (isAddress && !isWebAddress(value ?? ""))) return "";
  return value === undefined ? ` ${name}` : ` ${name}="${value.replaceAll('"', "&quot;")}"`;
}
