/*
 * Offers warehouses, holders and reasons for scrapping: each function hands `choose` a loader that
 * turns the server's rows into pairs of id and name. The request starts when `choose` calls the
 * loader.
 */
import { everyRow } from '@/kw/api/everyRow'
import { getlyman, getscrapreason, getscrapwarehouse } from '@/kw/api/scrapApi'
import { choose, type ChoiceDetails } from '@/kw/components/choose'
import type { Choice } from '@/kw/forms/formFields'

export function chooseScrapWarehouse(current?: string, first?: ChoiceDetails['first']): Promise<Choice | undefined> {
  return choose(async () => {
    const { data } = await getscrapwarehouse({ queryStr: '', ...everyRow })
    return data.resData.rows.map(({ id, ckmc }) => ({ id, name: ckmc }))
  }, { current, first })
}

/** Somebody who holds goods. */
export function chooseHolder(current?: string): Promise<Choice | undefined> {
  return choose(async () => {
    const { rows } = (await getlyman()).data.resData
    // The rows are read for `lyMan` alone, so it serves as id too, and equal names give equal ids.
    return rows.map(({ lyMan }) => ({ id: lyMan, name: lyMan }))
  }, { arePeople: true, current })
}

export function chooseReason(current?: string): Promise<Choice | undefined> {
  return choose(async () => (await getscrapreason()).data.resData.rows.map(({ reason }) => ({ id: reason, name: reason })), { current })
}
