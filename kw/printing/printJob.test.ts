/*
 * Runs jobs with a print function that only notes what it gets, to check order, resuming and
 * stopping.
 */
import { expect, it } from 'vitest'
import { defaultSize } from './paperSize'
import { PrintJob } from './printJob'

it('prints all copies of a page before the next one, and goes on with the label that failed', async () => {
  const job = new PrintJob(2, 3, defaultSize)
  const events: string[] = []
  const print = (failing?: number) => job.run(async (page) => {
    if (job.done === failing) throw new Error('Gone')
    events.push(`${page}.${job.copy}`)
  }, () => events.push('done'))

  await expect(print(4)).rejects.toThrow('Gone')
  // Four labels are out: 4 / 3 gives page 1, and the remainder 1 gives copy 2, which is printed
  // next.
  expect([job.page, job.copy]).toEqual([1, 2])
  await print()
  expect(events.join(' ')).toBe('0.1 0.2 0.3 done 1.1 1.2 1.3 done')
})

it('stops behind the label that is being printed', async () => {
  const job = new PrintJob(1, 1e9, defaultSize)
  // The label during which the job is stopped still counts.
  await job.run(async () => { job.isStopped = job.copy === 2 }, () => undefined)
  expect(job.done).toBe(2)
})
