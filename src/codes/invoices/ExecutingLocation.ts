/** Where an act was done, as its group states it. */
export const ExecutingLocation = {
  Home: "1",
  Office: "0",
} as const;

export type ExecutingLocation = (typeof ExecutingLocation)[keyof typeof ExecutingLocation];
