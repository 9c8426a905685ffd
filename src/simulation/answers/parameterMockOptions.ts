/*
 * Answers the reading of the GALSS parameter and the saving of a CNDA parameter. Nothing is stored
 * between the two: each answer is made from its own request.
 */
import { ParameterType } from "../../codes/runtime/ParameterType.js";
import * as Guid from "../../foundation/identifiers/Guid.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { CndaParameter } from "../../records/settings/CndaParameter.js";
import type { ComputedMockOptions, MockRequest } from "../server/PerformPostMockOptions.js";
import { answerTo } from "./answerTo.js";

const getUrl = "Parameter/GetParameter";

/**
 * The URL is the same whatever the parameter's type, so the type has to be tested too. Without
 * parameters the type is undefined and doesn't match.
 */
export const getFilterByParameterType =
  (type: ParameterType) =>
  ({ url, params }: MockRequest): boolean =>
    url.endsWith(getUrl) && Reflect.get(params ?? {}, "_type") === type;

/**
 * The filter comes after the spread so that it replaces the one from answerTo. Given values
 * replace the default parameter entirely; they are not merged with it.
 */
export const getGalssParameterMockOptions = (values?: object | null): ComputedMockOptions => ({
  ...answerTo<{ _machineName: string | null }>(getUrl, ({ _machineName }) => ({
    Data: values ?? { Id: Guid.newGuid(), MachineName: _machineName, UseSsvLireConfig: true },
  })),
  filter: getFilterByParameterType(ParameterType.GalssParameter),
});

export const getSaveCndaParameterMockOptions = () =>
  answerTo<{ _parameter: object }>(CndaParameter.saveUrl, ({ _parameter }) => {
    const Item = buildWithProperties(_parameter, CndaParameter);
    // A parameter that already has an Id keeps it, and a new one gets its Id here.
    if (Guid.isNullOrEmpty(Item.Id)) Item.Id = Guid.newGuid();
    return { Item };
  });
