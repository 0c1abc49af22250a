/**
 * What somebody has begun has come to nothing: a request failed, he has said no to a question, or he has left meanwhile. All that was to
 * follow ends with it, and nobody needs to catch it.
 */
export class RequestEnded extends Error {
  override name = 'RequestEnded'
  /**
   * False when no reply of the server has come, but silence, or the page of a gateway: it may have done all the same what it was
   * asked.
   */
  readonly answered: boolean
  /** What the server has against it: trying again cannot help. */
  readonly refusal?: string
  /** Where the user has not been told, a form that saves says so itself, because he would believe it done. */
  readonly isTold: boolean

  /** Unless it says otherwise, nothing has been done, and the user knows. */
  constructor({ answered = true, refusal, isTold = answered }: { answered?: boolean, refusal?: string, isTold?: boolean } = {}) {
    super(answered ? 'The user has been told' : 'No answer')
    this.answered = answered
    this.refusal = refusal
    this.isTold = isTold
  }
}

export function refusalIn(error: unknown): string | undefined {
  return error instanceof RequestEnded ? error.refusal : undefined
}

/** Some servers have nothing to say about records that were deleted. */
export function insistOnRecord<Stored extends object>(stored: Stored | null | undefined, refusal = '单据不存在'): Stored {
  if (!stored || Object.keys(stored).length === 0) throw new RequestEnded({ refusal, isTold: false })
  return stored
}

/**
 * What the server refuses, or asks about and is told no, is mostly what a colleague has done meanwhile, and what it leaves without an
 * answer may have been done all the same: `look` reads anew what the screen shows.
 */
export async function lookAfterFailure<Result>(work: Promise<Result>, look: (failure: RequestEnded) => unknown): Promise<Result> {
  try {
    return await work
  } catch (error) {
    if (error instanceof RequestEnded) void look(error)
    throw error
  }
}

/** The same, also once it is done. Who has thought better of it answers with nothing, and nothing has changed. */
export async function lookAfterwards<Result>(work: Promise<Result>, look: () => unknown): Promise<Result> {
  const result = await lookAfterFailure(work, look)
  if (result) await look()
  return result
}

/** What the server has by now; nothing where it refuses to tell, since there is none any more. */
export async function unlessRefused<Answer>(question: Promise<Answer>): Promise<Answer | undefined> {
  try {
    return await question
  } catch (error) {
    if (refusalIn(error) === undefined) throw error
    return undefined
  }
}
