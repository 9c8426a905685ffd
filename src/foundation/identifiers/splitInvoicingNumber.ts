/** The eight characters of an invoicing number, and its key, which stands last. */
export function splitInvoicingNumber(invoicingNumber: string): [number: string, key: string] {
  return [invoicingNumber.slice(0, 8), invoicingNumber.slice(-1)];
}
