import { MedicalObject } from "../../../records/core/MedicalObject.js";

/** A picture or a recording of a prescription. It carries what the server sends; only the host's pages read it. */
export class MediaItem extends MedicalObject {}
