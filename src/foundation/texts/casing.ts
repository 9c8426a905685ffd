/**
 * Names as they are shown: "JEAN L'HÔTE" gives "Jean L'Hôte". A hyphen begins no new word: "Porte-clé". A missing
 * name is empty.
 */
export const toProperCase = (text: string | null | undefined): string =>
  (text ?? "").toLowerCase().replace(/(^|[ '])[^ ']/g, (start) => start.toUpperCase());

export const capitalize = (text: string): string => text.charAt(0).toUpperCase() + text.slice(1).toLowerCase();

export const firstCharUp = (text: string): string => text.charAt(0).toUpperCase() + text.slice(1);

export const firstCharDown = (text: string): string => text.charAt(0).toLowerCase() + text.slice(1);
