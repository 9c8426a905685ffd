/** Waits for the next turn, so that the promises and timers that are due have run. */
export const settled = (): Promise<void> => new Promise((resolve) => setTimeout(resolve));
