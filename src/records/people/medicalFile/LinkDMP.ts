/** A labelled link into a patient's shared medical record (DMP). */
export class LinkDMP {
  constructor(
    public libelle: string,
    public url: string,
  ) {}
}
