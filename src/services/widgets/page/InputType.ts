/**
 * Names the values of an input's `type` attribute and offers null-tolerant checks on an element's
 * type. The constant and the type share one name, so a single import serves both.
 */
export const InputType = {
  None: null,
  Button: "button",
  Checkbox: "checkbox",
  Color: "color",
  Date: "date",
  Datetime: "datetime",
  DatetimeLocal: "datetime-local",
  Email: "email",
  File: "file",
  Hidden: "hidden",
  Image: "image",
  Month: "month",
  Number: "number",
  Password: "password",
  Radio: "radio",
  Range: "range",
  Reset: "reset",
  Search: "search",
  Submit: "submit",
  Tel: "tel",
  Text: "text",
  time: "time",
  Url: "url",
  Week: "week",
} as const;

export type InputType = (typeof InputType)[keyof typeof InputType];

type Field = { readonly type?: string } | null | undefined;

/**
 * A missing element gives undefined or false. isInputType asks only whether a type is defined, not
 * whether the table lists it.
 */
export const InputTypeHelper = {
  getInputType: (element: Field): string | undefined => element?.type,
  isInputType: (element: Field): boolean => element?.type !== undefined,
  isCheckbox: (element: Field): boolean => element?.type === InputType.Checkbox,
};
