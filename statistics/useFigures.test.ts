/*
 * Drives `useFigures` without a mounted component, with an environment whose answers wait until a
 * test settles them. Each question lands in `asked` in the order it was put, so answers and
 * refusals can be given by index and out of turn. `openSection` builds one section and loads it
 * once; several sections in a test share the account and the remembered answers.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { createApp, nextTick, ref } from 'vue'
import { type Environment, environmentKey, question } from './environment'
import { useFigures } from './useFigures'

let account: string
let asked: { month: string, answer: (figure: number) => Promise<void>, refuse: () => Promise<void> }[]

beforeEach(() => {
  // Remembered answers outlive a test, as their map belongs to the module. A new account gives new
  // keys, so nothing from an earlier test shows up.
  account = Math.random().toString()
  asked = []
})

/** A section of a screen that has just come to the top. */
function openSection() {
  const month = ref('')
  const ask = ({ body }: { body: { selecttime: string } }) => new Promise((resolve, reject) => {
    const settle = async (how: () => void) => {
      how()
      // A timer fires after the pending promise callbacks, so `load` has finished its work before
      // the test goes on to look.
      await new Promise((done) => setTimeout(done))
    }
    asked.push({
      month: body.selecttime,
      // Zero stands for a server that answers null.
      answer: (figure) => settle(() => resolve(figure ? { figure } : null)),
      refuse: () => settle(reject),
    })
  })
  let show = () => {}
  const figures = createApp({}).provide(environmentKey, { ask, account: () => account } as unknown as Environment)
    .runWithContext(() => useFigures(
      (ckid) => question('appdailyandmonthdetail', {
        selecttime: month.value, statisticstype: 1, ckid, timetype: 1, pageindex: 1, pagesize: 5,
      }),
      {
        warehouse: ref({ ckid: 0, ckName: '' }),
        chooseWarehouse: () => {},
        // `load` throws again after it has noted a failure. Without this catch a refused question
        // would end as an unhandled rejection and fail the run.
        whenDue: (load) => { show = () => void (load() as unknown as Promise<void>).catch(() => {}) },
      },
    ))
  const choose = async (value: string) => {
    month.value = value
    await nextTick()
  }
  show()
  return { figures, show, choose }
}

describe('figures of a section', () => {
  it('are those of the last choice, in whatever order answers arrive', async () => {
    const { figures, choose } = openSection()
    await choose('2024-01')
    // Back to the first month, so the third question has the same key as the first, which is still
    // open. It is asked nonetheless, since only the latest question counts as awaited. The refusal
    // of the first must not mark the third as failed, which is why `load` compares the objects and
    // not their keys.
    await choose('')
    await asked[0]!.refuse()
    expect(figures).toMatchObject({ shown: undefined, isOutdated: true, hasFailed: false })
    await asked[2]!.answer(2)
    // This late answer is remembered under its own key but not shown.
    await asked[1]!.answer(1)
    expect(asked.map((question) => question.month)).toEqual(['', '2024-01', ''])
    expect(figures).toMatchObject({ shown: { figure: 2 }, isOutdated: false, hasFailed: false })
  })

  it('stay when newer ones do not come, and can be asked for again', async () => {
    const { figures, show } = openSection()
    await asked[0]!.answer(1)
    show()
    await asked[1]!.refuse()
    expect(figures).toMatchObject({ shown: { figure: 1 }, hasFailed: true })
    show()
    // The same question is already under way, so this call returns at once and `asked` stays at
    // three.
    show()
    expect(asked).toHaveLength(3)
    await asked[2]!.answer(3)
    expect(figures).toMatchObject({ shown: { figure: 3 }, hasFailed: false })
  })

  it('stand at once when the same account has seen them, and are refreshed', async () => {
    const first = openSection()
    await asked[0]!.answer(5)
    // The second section finds 5 under the same account and question and shows it before its own
    // question is answered.
    expect(openSection().figures).toMatchObject({ shown: { figure: 5 }, isOutdated: false })
    expect(asked).toHaveLength(2)
    account = 'somebody else'
    expect(openSection().figures.shown).toBeUndefined()
    expect(first.figures.shown).toMatchObject({ figure: 5 })
  })
  it('have their lists also where the server leaves them out', async () => {
    const { figures } = openSection()
    await asked[0]!.answer(0)
    expect(figures).toMatchObject({ shown: { rows: [], countmovemdatas: [] }, hasFailed: false })
  })
})
