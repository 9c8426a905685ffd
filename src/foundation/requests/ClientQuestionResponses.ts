/**
 * Carries a list of untyped responses, empty in each new object.
 */
export class ClientQuestionResponses {
  Responses: unknown[] = [];
}
