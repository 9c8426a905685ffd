import type { Benchmark } from "./Benchmark.js";
import { engineLoading } from "./engineLoading.js";

export const benchmarks: readonly Benchmark[] = [engineLoading];
