/** A server request as the engine made it: the parameters are its own objects, not copies. */
export interface MockRequest {
  readonly url: string;
  readonly params?: object | null;
}

type Answer = object | null;

/** A canned answer to the server requests that its filter accepts. */
export interface PerformPostMockOptions {
  filter(request: MockRequest): boolean;
  response: Answer | ((request: MockRequest) => Answer | Promise<Answer>);
  /** "OK" where there is none. */
  status?: string;
  /** The answer reaches the engine as the object itself, with the members that JSON would drop. */
  resultSerializationDisabled?: boolean;
}

/** An option whose answer is made anew for each request. */
export interface ComputedMockOptions extends PerformPostMockOptions {
  response(request: MockRequest): Answer | Promise<Answer>;
}
