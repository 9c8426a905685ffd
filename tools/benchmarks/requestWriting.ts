/*
 * Measures what `buildParamJSon` costs on model objects beyond the bare writing of JSON. The two
 * classes are stand-alone samples with texts, dates, nulls, a nested object and a getter.
 */
import { ModelObject } from "../../src/foundation/model/ModelObject.js";
import { buildParamJSon } from "../../src/foundation/objects/Json.js";
import { type Benchmark, ratioOf } from "./Benchmark.js";

class Locality extends ModelObject {
  ZipCode = "75011";
  Name = "Paris";
}

class Patient extends ModelObject {
  Id = "0B8A3F06-5D1E-4C35-9A7C-2F7E0C1D9B42";
  TimeStamp = new Date(2020, 0, 6);
  LastName = "Dupont";
  FirstName = "Jeanne";
  BirthDate = new Date(1950, 5, 1);
  Rank: number | null = null;
  MaidenName: string | null = null;
  Address = "12, rue de la Paix";
  Phone = "0102030405";
  Email = "jeanne.dupont@exemple.fr";
  Nir = "250067511201234";
  KindType = 2;
  Comments = "";
  IsDeleted = false;
  Locality = new Locality();
  uiSelected = false;

  /**
   * Sits on the prototype, so it isn't a field of the instance.
   */
  get FullName(): string {
    return `${this.LastName} ${this.FirstName}`;
  }
}

export const requestWriting: Benchmark = {
  name: "writing 5,000 model objects as a request, against JSON.stringify of the same plain data",
  limit: 3,
  async measure() {
    const patients = Array.from({ length: 5000 }, () => new Patient());
    // The plain data are made before the clock starts. The locality is converted separately,
    // because spreading copies only the outer level and would leave a model object inside.
    const plain = patients.map((patient) => ({ ...patient.jsonReplacer(), Locality: patient.Locality.jsonReplacer() }));
    return ratioOf(
      () => buildParamJSon(patients),
      () => JSON.stringify(plain),
    );
  },
};
