/*
 * Checks how writes through `set` travel to listeners, and how paths are read, on a small model
 * with a child and a list of children.
 */
import { expect, test } from "vitest";
import { ObservableObject } from "./ObservableObject.js";

class Child extends ObservableObject {
  Name: string | null = null;
}

class Model extends ObservableObject {
  child = new Child();
  children = [new Child()];
}

test("a write by path is told to every object on the way, the innermost first, and only when it changes something", () => {
  const model = new Model();
  const told: string[] = [];
  model.bind("change", ({ field }) => told.push(`model ${field}`));
  model.child.bind("change", ({ field }) => told.push(`child ${field}`));

  model.set("child.Name", "a");
  model.set("child.Name", "a");
  model.child.Name = "silent";
  model.child.set("Name", "b");
  // The repeated "a" and the plain assignment tell nothing. The last write starts at the child, so
  // the model doesn't hear it.
  expect(told).toEqual(["child Name", "model child.Name", "child Name"]);
});

test("a listener that writes again is told before the first writer goes on", () => {
  const child = new Child();
  const told: unknown[] = [];
  child.bind("change", () => {
    if (child.Name === "a") child.set("Name", "A");
  });
  child.bind("change", () => told.push(child.Name));
  child.set("Name", "a");
  // Writing "A" inside the first listener runs both listeners before the outer round reaches the
  // second, which therefore sees "A" twice and never "a".
  expect(told).toEqual(["A", "A"]);
});

test("a member is read by path, positions included, and is missing behind a missing one", () => {
  const model = new Model();
  model.children[0]?.set("Name", "first");
  expect(["children[0].Name", "children[1].Name", "child"].map((path) => model.get(path))).toEqual([
    "first",
    undefined,
    model.child,
  ]);
});
