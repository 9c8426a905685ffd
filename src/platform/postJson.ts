interface PageRequest {
  timeout: number;
  readonly status: number;
  readonly statusText: string;
  readonly responseText: string;
  onload: () => void;
  onerror: () => void;
  ontimeout: () => void;
  open(method: string, url: string): void;
  setRequestHeader(name: string, value: string): void;
  send(body?: string): void;
}

/** The reply's data, or why there are none: "timeout", or a text that is empty where the browser tells nothing. */
export type JsonOutcome = { readonly data: unknown } | { readonly failure: string };

/** Posts a JSON text from the page, and reads a JSON reply. */
export function postJson(url: string, json: string, timeout: number, callback: (outcome: JsonOutcome) => void): void {
  const request = openJsonRequest("POST", url, timeout, callback);
  request.setRequestHeader("Content-Type", "application/json; charset=utf-8");
  request.send(json);
}

/** A request that only remains to be sent. */
export function openJsonRequest(
  method: string,
  url: string,
  timeout: number,
  callback: (outcome: JsonOutcome) => void,
): PageRequest {
  const { XMLHttpRequest } = globalThis as unknown as { XMLHttpRequest: new () => PageRequest };
  const request = new XMLHttpRequest();
  request.open(method, url);
  request.timeout = timeout;
  request.onload = () => callback(readReply(request));
  request.onerror = () => callback({ failure: "" });
  request.ontimeout = () => callback({ failure: "timeout" });
  return request;
}

function readReply({ status, statusText, responseText }: PageRequest): JsonOutcome {
  if (status < 200 || status > 299) return { failure: statusText || `HTTP ${status}` };
  try {
    return { data: JSON.parse(responseText) };
  } catch (error) {
    return { failure: (error as Error).message };
  }
}
