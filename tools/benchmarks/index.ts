/*
 * Lists the benchmarks in the order in which the bench command runs them; one that is missing here
 * is neither measured nor held to its limit.
 */
import type { Benchmark } from "./Benchmark.js";
import { engineLoading } from "./engineLoading.js";
import { invoicingPhases } from "./invoicingPhases.js";
import { invoicingRoad } from "./invoicingRoad.js";
import { grouping, ordering } from "./lists.js";
import { requestWriting } from "./requestWriting.js";
import { typedBuilding } from "./typedBuilding.js";

export const benchmarks: readonly Benchmark[] = [
  engineLoading,
  requestWriting,
  typedBuilding,
  grouping,
  ordering,
  invoicingPhases,
  invoicingRoad,
];
