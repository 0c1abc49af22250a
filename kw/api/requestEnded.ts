/**
 * The request has come to nothing and the user has been told why; nobody needs to catch this.
 *
 * `answered` is false when the server never answered and nothing has been shown. A form that saves then says so
 * itself, because its user would believe it done. `refusal` is what the server has against it: trying again cannot help.
 */
export class RequestEnded extends Error {
  override name = 'RequestEnded'

  constructor(readonly answered: boolean, readonly refusal?: string) {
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
