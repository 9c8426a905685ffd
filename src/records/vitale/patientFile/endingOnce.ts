type Done = (success: boolean) => void;

/** A step that throws, be it after a reply, ends the filling before its exception goes on: no wait popup stays open. */
export function endingOnce(close: Done): { end: Done; guard: (step: () => void) => void } {
  let hasEnded = false;
  const end: Done = (success) => {
    if (hasEnded) return;
    hasEnded = true;
    close(success);
  };
  const guard = (step: () => void) => {
    try {
      step();
    } catch (error) {
      end(false);
      throw error;
    }
  };
  return { end, guard };
}
