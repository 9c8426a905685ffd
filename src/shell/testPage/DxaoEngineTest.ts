/*
 * Runs card conversions and a popup by hand and reports in the page's log, the console or an
 * alert. The tests go through `withEngine`, which starts the engine and then hands over its
 * operations; results come back through callbacks. The Group 101 data feed both the plain
 * conversion and the patient update.
 */
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { pageHandlers } from "../../platform/page.js";
import { engine } from "../../shared.js";
import { logHtml } from "../bridge/HostLog.js";
import { DaxoEngineInit } from "../loader/EngineLoader.js";
import type { Ui2EngineObjCProvider } from "../operations/Ui2EngineObjCProvider.js";
import { testCardDump, testGroup101 } from "./testCard.js";

/** The manual tests behind the buttons of the test page. */
export class DxaoEngineTest {
  getGroup101(): object {
    return testGroup101();
  }

  convertFsvGroup2Vitale(): void {
    withEngine((operations) =>
      operations.convertVitale(this.getGroup101(), (data) => {
        console.log(JSON.stringify(data));
        // The callback gets plain data, which must be built into a VitaleCard before its methods
        // can be called.
        const number = buildWithProperties(data, engine.VitaleCard).getFullSocialSecurityNumber();
        logHtml(`Données converties avec success, N° SS : ${number}`);
      }),
    );
  }

  convertFsvGroupBin2Vitale(): void {
    withEngine((operations) => {
      logHtml("Converting Base 64 Data");
      logHtml(testCardDump);
      operations.convertVitaleBinary(testCardDump, (result) => {
        // The result holds either `error` or `vitale`, so the key decides which one may be read.
        if ("error" in result) logHtml(`Erreur : ${result.error.TechnicalDescription}`);
        else logHtml(`Vitale.SocialSecurityNumber : ${result.vitale.getFullSocialSecurityNumber()}`);
      });
    });
  }

  updatePatientFromVitale(lastName: string): void {
    withEngine((operations) =>
      operations.convertVitale(this.getGroup101(), (vitale) => {
        const patient = Object.assign(new engine.Patient(), { LastName: lastName });
        operations.createOrUpdatePatientFromVitale(patient, vitale, null, (data) => {
          if (data)
            pageHandlers.alert(`Patient initialisé : ${buildWithProperties(data, engine.Patient).getFullName()}`);
        });
      }),
    );
  }

  openTestPopup(): void {
    withEngine(() => engine.TestPopup.QirOpenATestPopup());
  }
}

/**
 * Reads the provider's singleton only in the callback, once the engine has been initialised.
 */
function withEngine(test: (operations: Ui2EngineObjCProvider) => void): void {
  DaxoEngineInit("TarvoOlvaMobile", () => test(engine.MobileUiProvider.singleton.ui2engine));
}
