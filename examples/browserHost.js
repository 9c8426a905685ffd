/**
 * The smallest host: it shows each message of the engine on the page, where you answer it by hand, and leaves the
 * server to the simulation. `npm run serve` adds it to the test page.
 */
(() => {
  const add = (parent, tag, values) => parent.appendChild(Object.assign(document.createElement(tag), values));

  /** Replies to start from; docs/host.md has the others. */
  const usualReplies = {
    PW_PrescriptionSummary: { action: "Jump", data: { view: "PW_EditPrescriptionHeader" } },
    SelectBeneficiary: { success: true, index: 0 },
  };

  function showBox(title, text) {
    const box = add(document.body, "fieldset");
    add(box, "legend", { textContent: title });
    add(box, "pre", { textContent: text, style: "max-height: 20em; overflow: auto" });
    return box;
  }

  function addButton(box, textContent, reply, readAnswer) {
    const onclick = () => {
      const answer = readAnswer();
      box.remove();
      reply(answer);
    };
    add(box, "button", { textContent, onclick });
  }

  function showAlert({ title, message, buttonsText }, reply) {
    const box = showBox(title, message);
    for (const [selectedIndex, text] of buttonsText.entries()) addButton(box, text, reply, () => ({ selectedIndex }));
  }

  function showMessage(name, request, reply) {
    const box = showBox(request?.view ?? name, JSON.stringify(request, null, 2));
    if (!reply) return;
    const value = JSON.stringify(usualReplies[request?.view] ?? { action: "Back" });
    const input = add(box, "textarea", { value, cols: 100 });
    addButton(box, "Reply", reply, () => JSON.parse(input.value));
  }

  globalThis.NativeHost = {
    handle(name, json, callbackId) {
      const request = JSON.parse(json);
      const reply = callbackId && ((answer) => setTimeout(() => WebViewBridge.invokeCallback(callbackId, answer)));
      if (name === "PerformPost") reply({ status: "MOCK" });
      else if (name === "AlertOpen") showAlert(request, reply);
      else showMessage(name, request, reply);
    },
  };
  globalThis.alert = (text) => showBox("alert", text);
  setMockingMobileLevelToMock();
})();
