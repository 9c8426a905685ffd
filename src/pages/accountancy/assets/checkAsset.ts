/*
 * Turns an asset into either a refusal or a success before it is saved. Each rule pairs a
 * condition with the property at fault, a message and a title, and the conditions are functions
 * that read the asset when they run. Nothing here changes the asset.
 */
import {
  eAssetDepreciationMode,
  eAssetDepreciationModeHelper,
} from "../../../codes/accountancy/taxes/eAssetDepreciationMode.js";
import { Asset } from "../../../records/accountancy/Asset.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { firstFailure } from "../../../services/popups/inputsValidation.js";
import { roundAmount } from "../amounts.js";
import { refuseIf } from "../refuseIf.js";

const { DEPRECIATION_BASE_AMOUNT, DEPRECIATION_MODE, DEPRECIATION_DURATION, DEPRECIATION_RATE } = Asset.properties;

/**
 * Missing numbers count as 0: a deductible amount of 1000 with no purchase amount is refused,
 * since 1000 > 0, while equal amounts pass. Both are rounded first, so that leftovers of a
 * calculation don't refuse them. The duration matters just for a depreciable mode, and the rate
 * just for a degressive one.
 */
export const checkAsset = (asset: Asset): InputsValidationResult =>
  firstFailure(
    refuseIf(
      () => roundAmount(asset.DepreciationBaseAmount ?? 0) > roundAmount(asset.PurchaseAmount ?? 0),
      DEPRECIATION_BASE_AMOUNT,
      "Le <strong>montant déductible</strong> ne peut pas être <strong>plus élevé</strong> que le <strong>montant d'acquisition</strong>.",
      "Montant déductible invalide",
    ),
    refuseIf(
      () => asset.DepreciationMode == null,
      DEPRECIATION_MODE,
      "Séléctionnez un type d'amortissement pour enregistrer",
      "Aucun type d'amortissement",
    ),
    refuseIf(
      () =>
        eAssetDepreciationModeHelper.isDepreciable(asset.DepreciationMode) && (asset.DepreciationDuration ?? 0) <= 0,
      DEPRECIATION_DURATION,
      "La durée minimum d'amortissement est de 1 an pour un amortissement linéaire et 3 ans pour un amortissement dégressif",
      "Durée d'amortissement invalide",
    ),
    refuseIf(
      () => asset.DepreciationMode === eAssetDepreciationMode.Degressive && (asset.DepreciationRate ?? 0) <= 0,
      DEPRECIATION_RATE,
      "Le taux d'amortissement doit être positif",
      "Taux d'amortissement invalide",
    ),
  );
