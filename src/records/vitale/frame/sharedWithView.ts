type Methods<File> = { [Name in keyof File]: OmitThisParameter<File[Name]> };

/**
 * Marks a topic file whose operations a merged view offers too. Only their type changes: they no longer name
 * their class as `this`, so that they can be called on what is either a record or a view.
 */
export const sharedWithView = <File extends object>(file: File): Methods<File> => file as Methods<File>;
