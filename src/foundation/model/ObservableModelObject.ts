import { WithChanges } from "../../platform/ObservableObject.js";
import { ModelObject } from "./ModelObject.js";

/** A model object that others can listen to. */
export class ObservableModelObject extends WithChanges(ModelObject) {}
