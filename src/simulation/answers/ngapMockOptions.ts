export { getNgapsMockOptions } from "../referenceData/ngapMockOptionsBig.js";
