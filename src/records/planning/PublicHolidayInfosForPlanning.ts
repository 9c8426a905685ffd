/** A public holiday with its name, as the planning shows it. The server gives both. */
export class PublicHolidayInfosForPlanning {
  declare RealDate: Date;
  declare Label: string;
}
