/** The precision and the width are empty where the mask has none. */
type Converter = (value: unknown, precision: string, width: string) => string;

const integer =
  (base: number): Converter =>
  (value) =>
    Number(value).toString(base);

const scaled =
  (step: number): Converter =>
  (value, precision) =>
    shorten(Number(String(value).replaceAll(",", "")), step, precision);

const converters: Readonly<Record<string, Converter>> = {
  b: integer(2),
  c: (value) => String.fromCharCode(Number(value)),
  d: integer(10),
  f: (value, precision, width) => writeReal(Number(value), precision, width),
  h: scaled(1024),
  H: scaled(1000),
  o: integer(8),
  s: String,
  u: integer(10),
  x: integer(16),
  X: integer(16),
};

/** Argument number, alignment, pad character, width, precision and type letter. */
const conversions = /%%|%(?:(\d+)[$#])?([-+])?('.|0| )?(\d+)?(?:\.(\d+))?([bcdfhHlosuxX])/g;

/**
 * Fills a printf-style mask: `%s`, `%05d`, `%-10s`, `%.2f`, `%2$s`, `%'x9d`. "%l" is a line break. A percent
 * sign, a blank and a letter stay as they are, because French texts are full of them ("100 % des actes").
 */
export function sprintf(mask: string, ...values: readonly unknown[]): string {
  let next = 0;
  const write = (match: string, number = "0", alignment = "+", pad = " ", width = "", precision = "", letter = "") => {
    if (match === "%%") return "%";
    if (match === "%l") return "\n";
    const convert = converters[letter];
    if (!convert || match === `% ${letter}`) return match;
    const text = convert(values[Number(number) > 0 ? Number(number) - 1 : next++], precision, width);
    const padded =
      alignment === "-" ? text.padEnd(Number(width), pad.at(-1)) : text.padStart(Number(width), pad.at(-1));
    return letter === "X" ? padded.toUpperCase() : padded;
  };
  return mask.replace(conversions, write);
}

/** Without a precision, a real is written with its exponent, and its width counts the decimals too. */
function writeReal(value: number, precision: string, width: string): string {
  if (precision) return value.toFixed(Number(precision));
  return value.toExponential(width ? Number(width) : undefined);
}

function shorten(value: number, step: number, precision: string): string {
  const units = ["", "k", "M", "G", "T", "P"];
  while (Math.abs(value) >= step && units.length > 1) {
    value /= step;
    units.shift();
  }
  return `${precision ? value.toFixed(Number(precision)) : value}${units[0]}`;
}
