import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";

/** The values of the names in an expression; a percentage term such as "%TR" is a name like the others. */
export type NamedValues = ReadonlyMap<string, number | null | undefined>;

/** A number, a name, or any other sign. */
const tokenPattern = /\d+\.?\d*|\.\d+|%?[A-Za-z]\w*|\S/g;

/**
 * Works out one expression of the formula language: numbers, names, the four operations, parentheses and `Min`.
 * Expressions come from the server and from stored supports, so they are parsed and never run as code.
 */
export class ExpressionEvaluator {
  private readonly tokens: string[];

  constructor(
    private readonly expression: string,
    private readonly values: NamedValues,
  ) {
    this.tokens = expression.match(tokenPattern) ?? [];
  }

  evaluate(): number {
    const result = this.sum();
    if (this.tokens.length > 0) throw this.refusal(`« ${this.tokens[0]} » est inattendu`);
    if (!Number.isFinite(result)) throw this.refusal("son résultat n'est pas un montant");
    return result;
  }

  private sum(): number {
    let result = this.product();
    for (;;) {
      if (this.take("+")) result += this.product();
      else if (this.take("-")) result -= this.product();
      else return result;
    }
  }

  private product(): number {
    let result = this.factor();
    for (;;) {
      if (this.take("*")) result *= this.factor();
      else if (this.take("/")) result /= this.factor();
      else return result;
    }
  }

  private factor(): number {
    if (this.take("-")) return -this.factor();
    if (this.take("Min")) return this.minimum();
    if (!this.take("(")) return this.operand();
    const result = this.sum();
    this.require(")");
    return result;
  }

  private minimum(): number {
    this.require("(");
    let result = this.sum();
    while (this.take(",")) result = Math.min(result, this.sum());
    this.require(")");
    return result;
  }

  private operand(): number {
    const token = this.tokens.shift();
    if (token === undefined) throw this.refusal("elle est incomplète");
    const value = /^\.?\d/.test(token) ? Number(token) : this.values.get(token);
    if (value == null) throw this.refusal(`« ${token} » n'a pas de valeur`);
    return value;
  }

  private take(token: string): boolean {
    const isNext = this.tokens[0] === token;
    if (isNext) this.tokens.shift();
    return isNext;
  }

  private require(token: string): void {
    if (!this.take(token)) throw this.refusal(`« ${token} » est attendu`);
  }

  private refusal(reason: string): InvalidOperationException {
    return new InvalidOperationException(
      `La formule AMC « ${this.expression} » ne peut pas être calculée : ${reason}.`,
    );
  }
}
