/** The groups of lots, files and readers that the services only answer with: plain records, read as they come. */

class SingleField {
  P01: string | null = null;
}

/** The criterion by which a lot of FSE goes into a file (CRF). */
export class Group10 extends SingleField {}

/** The same of a lot of DRE. */
export class Group90 extends SingleField {}

/** A lot of FSE in the B2 norm. */
export class Group11 extends SingleField {}

/** A lot of DRE in the B2 norm. */
export class Group91 extends SingleField {}

class LotDescription extends SingleField {
  P02: string | null = null;
  P03: string | null = null;
  P04: string | null = null;
  P05: string | null = null;
  /** The kind of flow: test, demonstration or real. */
  P06: string | null = null;
  /** What the subject of the lot's message begins with. */
  P07: string | null = null;
}

/** A formatted lot of FSE: its syntax, the transmitter's type, the transmitter, the recipient, its reference. */
export class Group13 extends LotDescription {}

/** A formatted lot of DRE: the transmitter, the insurer, its reference, the two parts of the insurer's address. */
export class Group93 extends LotDescription {}

/** The header of a file of DRE lots: its date and name, the number of lots and their total length. */
export class Group92 extends SingleField {
  P02: string | null = null;
  P03: string | null = null;
  P04: string | null = null;
}

/** That of a file of FSE lots adds the application, and the recipient's type and number. */
export class Group12 extends Group92 {
  P05: string | null = null;
  P06: string | null = null;
  P07: string | null = null;
}

/** The acknowledgement of a lot (ARL). */
export class Group31 {
  // Its number and date.
  P01: string | null = null;
  P02: string | null = null;
  // The type of the transmitter's number, the transmitter and the recipient.
  P03: string | null = null;
  P04: string | null = null;
  P05: string | null = null;
  // The lot's reference and date.
  P06: string | null = null;
  P07: string | null = null;
  // What was done with the lot: the type of the code, the code and its label.
  P08: string | null = null;
  P09: string | null = null;
  P10: string | null = null;
}

/** A card reader. */
export class Group61 {
  // Its maker, type, serial number and operating system.
  P01: string | null = null;
  P02: string | null = null;
  P03: string | null = null;
  P04: string | null = null;
  // Its software: the number of packages, the name and the version; its date and time; the checksum.
  P05: string | null = null;
  P06: string | null = null;
  P07: string | null = null;
  P08: string | null = null;
  P09: string | null = null;
}

/** The versions of the workstation's components. Like the next two, it keeps whatever fields it receives. */
export class Group60 {}

/** One component, for the inventory. */
export class Group64 {}

export class Group67 {}
