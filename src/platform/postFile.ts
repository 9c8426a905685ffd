/** A file that the user chose in a page. */
export interface PageFile {
  readonly name: string;
}

type Headers = Readonly<Record<string, string>>;

interface Requests {
  FormData: new () => { append(name: string, file: PageFile): void };
  fetch(
    url: string,
    options: { method: string; credentials: string; headers: Headers; body: object },
  ): Promise<{ ok: boolean; status: number; text(): Promise<string> }>;
}

/**
 * Sends a file as the field "files" of a form, without the page's cookies. The callback receives an error, or null
 * and the server's answer.
 */
export function postFile(
  url: string,
  file: PageFile,
  headers: Headers,
  callback: (error: unknown, answer: string) => void,
): void {
  const page = globalThis as unknown as Requests;
  const body = new page.FormData();
  body.append("files", file);
  page
    .fetch(url, { method: "POST", credentials: "omit", headers, body })
    .then((response) => {
      if (!response.ok) throw new Error(`The server answered with the status ${response.status}`);
      return response.text();
    })
    .then(
      (answer) => callback(null, answer),
      (error) => callback(error, ""),
    );
}
