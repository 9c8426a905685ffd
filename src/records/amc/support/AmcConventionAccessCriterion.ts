/** One pair by which the conventions of a complementary are searched. An empty text sets no condition. */
export class AmcConventionAccessCriterion {
  constructor(
    public conventionType: string,
    /** In single management the code of the mandatory insurer; in separate management three characters at most. */
    public secondaryEndPoint: string,
  ) {}
}
