/** The increases that an appointment carries. */
export class RdvMajoration {
  constructor(
    readonly rdvId: string | null,
    readonly hasMau: boolean,
    readonly hasMci: boolean,
    readonly hasNight: boolean,
  ) {}
}
