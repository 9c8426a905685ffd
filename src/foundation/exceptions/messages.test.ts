/*
 * Pins the French texts that the exception classes build from their constructor arguments. A table
 * pairs exceptions with the text expected of them, and one assertion compares the two. The
 * exceptions are built while the module loads, so a constructor that throws there fails the whole
 * file and not a single row. The last test covers what the table can't: a constructor that refuses
 * its argument, and the inner exception.
 */
import { expect, test } from "vitest";
import { MessageBoxButtons } from "../messages/MessageBoxButtons.js";
import { AbstractMethodException } from "./AbstractMethodException.js";
import { ArgumentNullException } from "./ArgumentNullException.js";
import { ArgumentNumberException } from "./ArgumentNumberException.js";
import { ArgumentTypeException } from "./ArgumentTypeException.js";
import { Exception } from "./Exception.js";
import { InvalidEnumException } from "./InvalidEnumException.js";
import { NotImplementedException } from "./NotImplementedException.js";
import { ReadOnlyException } from "./ReadOnlyException.js";

/**
 * Its name is part of the expected texts, so renaming it breaks two rows.
 */
class Amo {}
const cause = new TypeError("cause");

// The number and the type of the arguments choose the wording. One argument of
// ArgumentTypeException is the message itself, while two are the expected and the actual type. A
// second argument of ArgumentNullException is a detail when it is a text, but a cause when it is
// an error, and the first is then the message. For an enum, 0 is a known member and is shown by
// its name, 99 is unknown, and "Nowhere" can't be looked up, which gives the vaguer wording.
test.each([
  [new Exception("a"), "a"],
  [new Exception("a\n"), "a"],
  [new NotImplementedException(), "Non implémentée"],
  [new AbstractMethodException(), "La méthode abstraite doit être implémentée."],
  [
    new AbstractMethodException(new Amo(), "load"),
    "La méthode « load » abstraite doit être implémentée sur la classe « Amo ».",
  ],
  [new ArgumentNumberException(2, 3), "Le nombre d'arguments passés en paramètre est 3 au lieu de 2."],
  [new ArgumentTypeException("a"), "a"],
  [new ArgumentTypeException("String", "Number"), "Le paramètre est de type Number au lieu de String."],
  [
    new ArgumentTypeException("Date", "Null", "begin"),
    "Le paramètre ayant le nom « begin » est de type Null au lieu de Date.",
  ],
  [new ArgumentNullException("key"), "Le paramètre « key » a une valeur null."],
  [new ArgumentNullException("key", "b"), "Le paramètre « key » a une valeur null : b"],
  [new ArgumentNullException("a", cause), "a"],
  [new ReadOnlyException("Code", Amo), "La propriété Amo.Code » est en lecture seule."],
  [new InvalidEnumException("a"), "a"],
  [
    new InvalidEnumException("KelmEnums.MessageBoxButtons", 0),
    "La valeur « Ok » de l'enum « KelmEnums.MessageBoxButtons » n'est pas gérée.",
  ],
  [
    new InvalidEnumException("KelmEnums.MessageBoxButtons", 99),
    "La valeur « 99 » ne fait pas partie de l'enum « KelmEnums.MessageBoxButtons ».",
  ],
  [
    new InvalidEnumException("Nowhere", 1),
    "La valeur « 1 » ne fait pas partie ou n'est pas gérée dans l'enum « Nowhere ».",
  ],
  [
    new InvalidEnumException(MessageBoxButtons, 99),
    "La valeur « 99 » ne fait pas partie de l'enum « MessageBoxButtons ».",
  ],
])("%s", ({ message }, text) => {
  // The message ends with one line break, whether or not the given text had one: "a" and "a\n"
  // both give "a\n".
  expect(message).toBe(`${text}\n`);
});

// A blank name fails in the constructor itself, so the caller sees that error in place of the one
// it was building.
test("a parameter needs a name to be told missing, and a cause is kept", () => {
  expect(() => new ArgumentNullException(" ")).toThrow("Le nom du paramètre ne peut pas être vide.\n");
  expect(new ArgumentNullException("a", cause).innerException).toBe(cause);
});
