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
  send(body: string): void;
}

/** The reply's data, or why there are none: "timeout", or a text that is empty where the browser tells nothing. */
type PostOutcome = { readonly data: unknown } | { readonly failure: string };

/** Posts a JSON text from the page, and reads a JSON reply. */
export function postJson(url: string, json: string, timeout: number, callback: (outcome: PostOutcome) => void): void {
  const { XMLHttpRequest } = globalThis as unknown as { XMLHttpRequest: new () => PageRequest };
  const request = new XMLHttpRequest();
  request.open("POST", url);
  request.timeout = timeout;
  request.setRequestHeader("Content-Type", "application/json; charset=utf-8");
  request.onload = () => callback(readReply(request));
  request.onerror = () => callback({ failure: "" });
  request.ontimeout = () => callback({ failure: "timeout" });
  request.send(json);
}

function readReply({ status, statusText, responseText }: PageRequest): PostOutcome {
  if (status < 200 || status > 299) return { failure: statusText || `HTTP ${status}` };
  try {
    return { data: JSON.parse(responseText) };
  } catch (error) {
    return { failure: (error as Error).message };
  }
}
