/** What a class factory, such as `WithChanges`, may extend. */
// biome-ignore lint/suspicious/noExplicitAny: the compiler accepts no other constructor in a class factory.
export type BaseClass<T extends object = object> = abstract new (...args: any[]) => T;
