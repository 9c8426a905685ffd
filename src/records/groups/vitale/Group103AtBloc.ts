/** One of the three work accidents of group 103. */
export class Group103AtBloc {
  constructor(
    /** The organisation that manages the risk: its regime, fund and centre codes, joined. */
    public AmoCode: string | null = null,
    public BgdhCode: string | null = null,
    public Identifier: string | null = null,
    /** What proves the accident, as ADRi tells it for group 1420. It is never stored. */
    public ADRiRightsSupportCode: string | null = null,
  ) {}
}
