/** An entry of a catalogue: it builds a new mocker at each call. */
export const entryOf = <Options, Mocker>(Class: new (options: Options) => Mocker) => ({
  build: (options: Options): Mocker => new Class(options),
});
