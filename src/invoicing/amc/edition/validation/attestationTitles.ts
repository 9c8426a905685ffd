/** The validation of a prescription uses some of them too, through `EditAmcSupportModel`. */
export const attestationTitles = {
  incorrectMutualNumberMessageTitle: "N° de mutuelle incorrect",
  incorrectManagementTypeMessageTitle: "Mode de gestion incorrect",
  mutnumAsAmcCodeForbiddenMessageTitle: "N° d'organisme interdit en gestion unique",
  incompatibleManagementTypeWithAmeMessageTitle: "Gestion séparée et AME incompatibles",
  ameComplementaryIsInvalidDuringAmcSupportValidation: "Saisie d'AME complémentaire interdite",
  ameComplementaryIsInvalidDuringInvoicing: "Facturation d'AME complémentaire interdite",
  amcRightNotOpened: "Droits non ouverts",
} as const;
