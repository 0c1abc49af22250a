/*
 * Sends a goods draft to the server, first the item and then its pictures, and can look up the
 * stored item afterwards. `addGoods` records its progress in `goods.stored`, which a later call
 * with the same draft reads to skip what is done. Picture transfers are started but not awaited.
 */
import { confirmAndResend } from '@/kw/api/confirmAndResend'
import { addHp, editHp, type GoodsRow, HpSelectItem } from '@/kw/api/goodsApi'
import { insistOnAnswer } from '@/kw/api/insistOnAnswer'
import { isSameId } from '@/kw/api/isSameId'
import { readProfile } from '@/kw/api/session'
import type { Id } from '@/kw/api/types'
import { decimalLimit } from '@/kw/company/company'
import { isRequisitioner } from '@/kw/company/rights'
import { addPictures, inTurn, savePictures } from '@/kw/pictures'
import { goodsBody } from './goodsBody'
import { type GoodsDraft, hasOtherPictures, type Mode } from './goodsEntry'

/** Adds an item. After a failure on the way it goes on from there. Its pictures may still be on their way. */
export async function addGoods(goods: GoodsDraft, mode: Mode, hasFirstStock: boolean): Promise<void> {
  // A draft that already has its `stored` ids is not added again, only its pictures may still
  // follow.
  if (!goods.stored) {
    // A function, so the body is built from the draft when it is called.
    const body = () => goodsBody(goods, mode, { places: decimalLimit(), hasFirstStock })
    const { resData: { hpid, hpbm } } = await confirmAndResend(addHp, body, { onlyLatest: true })
    goods.stored = { hpid, hpbm }
  }
  if (!goods.stored.hasPictures && goods.pictures.length > 0) {
    void addPictures({ owner: goods.stored.hpid, list: goods.pictures })
    // Set once the transfer has started, not when it has ended, so another call does not start it
    // twice.
    goods.stored.hasPictures = true
  }
}

export async function changeGoods(goods: GoodsDraft, id: Id): Promise<void> {
  const { pictures, removed } = goods
  await confirmAndResend(editHp, () => goodsBody(goods, 'edit', { places: decimalLimit(), id }), { onlyLatest: true })
  // Reached only after the edit has succeeded; unchanged pictures cause no request.
  if (hasOtherPictures(goods)) void savePictures({ owner: id, list: pictures, removed })
}

/** A new item as orders choose it, with its picture. */
export async function findStored({ hpid, hpbm }: NonNullable<GoodsDraft['stored']>): Promise<GoodsRow | undefined> {
  const { data } = await insistOnAnswer(inTurn(() => HpSelectItem({
    ckid: 0, querytype: 1, direc: 5, hpcompplex: hpbm, page: 1, pagesize: 10000,
    ckidrights: readProfile().ckidrights ?? '', isPublic: isRequisitioner(),
  })))
  // The code only narrows the search and may fit several goods, so the id decides. Without a match
  // the result is undefined.
  return data.resData.rows.find(({ id }) => isSameId(id, hpid))
}
