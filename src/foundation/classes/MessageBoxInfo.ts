/** Describes a message box without showing it. */
export class MessageBoxInfo {
  constructor(
    public message: string,
    public title: string,
    public messageBoxButtons: number,
    public messageBoxIcon: number,
  ) {}
}
