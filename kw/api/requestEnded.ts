/**
 * The request has come to nothing; nobody needs to catch this.
 *
 * `answered` is false when no reply of the server has come, but silence, or the page of a gateway: it may have done all the same
 * what it was asked. `refusal` is what it has against it: trying again cannot help. Where the user has not been told
 * (`isTold`), a form that saves says so itself, because he would believe it done.
 */
export class RequestEnded extends Error {
  override name = 'RequestEnded'

  constructor(readonly answered: boolean, readonly refusal?: string, readonly isTold = answered) {
    super(answered ? 'The user has been told' : 'No answer')
  }
}

export function refusalIn(error: unknown): string | undefined {
  return error instanceof RequestEnded ? error.refusal : undefined
}

/**
 * What the server refuses, or asks about and is told no, is mostly what a colleague has done meanwhile: `look` reads anew
 * what the screen shows.
 */
export async function lookAfterRefusal<Result>(work: Promise<Result>, look: () => unknown): Promise<Result> {
  try {
    return await work
  } catch (error) {
    if (error instanceof RequestEnded && error.answered) void look()
    throw error
  }
}
