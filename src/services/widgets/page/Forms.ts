type Handler<This, Values extends unknown[]> = (this: This, ...values: Values) => unknown;

/** Runs at most once in 250 ms; the last call of a burst runs too. */
export function ThrottleKeyPressValidation<T, V extends unknown[]>(handler: Handler<T, V>): Handler<T, V> {
  let isResting = false;
  let waiting: (() => unknown) | null = null;
  const runWaiting = () => {
    const call = waiting;
    waiting = null;
    isResting = call !== null;
    if (isResting) setTimeout(runWaiting, 250);
    call?.();
  };
  return function (...values) {
    waiting = () => handler.apply(this, values);
    if (!isResting) runWaiting();
  };
}

/** Runs for the first call of a burst, which ends after 500 ms without a call: a double click saves once. */
export function DebounceClickEvent<T, V extends unknown[]>(handler: Handler<T, V>): Handler<T, V> {
  let timer: ReturnType<typeof setTimeout> | null = null;
  return function (...values) {
    const isFirst = timer === null;
    if (timer !== null) clearTimeout(timer);
    timer = setTimeout(() => {
      timer = null;
    }, 500);
    if (isFirst) handler.apply(this, values);
  };
}

/** Runs once, 250 ms after the last call of a burst. */
export function DebounceEventNotAtStart<T, V extends unknown[]>(handler: Handler<T, V>): Handler<T, V> {
  let timer: ReturnType<typeof setTimeout> | null = null;
  return function (...values) {
    if (timer !== null) clearTimeout(timer);
    timer = setTimeout(() => handler.apply(this, values), 250);
  };
}
