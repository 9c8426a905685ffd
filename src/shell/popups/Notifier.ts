import type { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";

const drop = (_message: string): void => {};

/** Passing notices. A phone shows none: what the user must see belongs into a message box. */
export const notifier = {
  debug: drop,
  success: drop,
  info: drop,
  warning: drop,
  error: drop,
  show: (_message: string, _icon?: MessageBoxIcon): void => {},
};
