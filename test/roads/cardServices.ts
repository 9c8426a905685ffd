import type { Json } from "./json.js";

/** The groups of a call: the STS get them as their last argument, the formatting as `inputData`. */
export const groupsOf = ({ data, inputData }: Json): Json =>
  JSON.parse(inputData || Buffer.from(data.at(-1), "base64").toString("latin1"));

/** The host's SESAM-Vitale services. */
export function answerCardCall(call: Json): object {
  const answer = { STS_Tarification: price, SSV_FormaterFactures: format }[call.action as string];
  if (!answer) throw new Error(`The host has no function ${call.action}`);
  return { Result: 0, ApiResult: 0, OS: 1, Data: answer(groupsOf(call)) };
}

const cents = (amount: number, width: number) => String(amount).padStart(width, "0");

/** Where each kind of line has its fees, the AMO's part and the mutual's. */
const amountFields: Json = {
  1610: ["P06", "P14", "P15"],
  1620: ["P04", "P09", "P10"],
  1630: ["P05", "P09", "P10"],
};

/** The mutual pays all that the AMO doesn't. */
function price(groups: Json): object {
  let total = 0;
  for (const line of groups.G16X0) {
    const [fees, amo, amc] = amountFields[line.Id];
    const amount = Number(line[fees]) - Number(line[amo]);
    Object.assign(line, { [amc]: cents(amount, 7), G3790: { P01: "16" } });
    total += amount;
  }
  return { ...groups, G1910: { ...groups.G1910, P05: cents(total, 8), P06: cents(total, 8) } };
}

const format = ({ G1110 }: Json) => ({
  G152: { P01: "crl", P02: `FSE ${G1110.P01}` },
  G162: { P01: "crl", P02: `DRE ${G1110.P01}` },
});
