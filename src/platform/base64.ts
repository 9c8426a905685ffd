/** Base64 of a text whose characters each stand for one byte. */
export const encodeBase64 = (bytes: string): string => btoa(bytes);

/** The text of which each character is one byte; throws where the text is no Base64. */
export const decodeBase64 = (base64: string): string => atob(base64);
