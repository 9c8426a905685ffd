/** Whether the local scheme of Alsace-Moselle covers the patient (field 1511-2); empty for no indicator. */
export const AlsaceMoselleIndicator = {
  None: "",
  Yes: "O",
  No: "N",
} as const;

export type AlsaceMoselleIndicator = (typeof AlsaceMoselleIndicator)[keyof typeof AlsaceMoselleIndicator];
