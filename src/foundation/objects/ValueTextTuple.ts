/** One entry of a choice list. */
export class ValueTextTuple<V = unknown> {
  constructor(
    public value: V,
    public text: string,
  ) {}

  get description(): string {
    return this.getDescription();
  }

  getDescription(): string {
    return `${this.value} - ${this.text}`;
  }
}
