/** An icon of the icon font, such as "check", for a button. */
export const iconHtml = (name: string): string => `<i class="qfx qfx-${name}"></i>`;
