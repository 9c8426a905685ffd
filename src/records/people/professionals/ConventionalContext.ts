import type { Hp } from "./Hp.js";

/** The convention, speciality and tariff zones under which a professional invoices. */
export type ConventionalContext = Pick<Hp, "ConventionalCode" | "SpecialityCode" | "ZidCode" | "ZikCode">;
