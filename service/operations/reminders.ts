/*
 * Serves reminders of recurring or single tasks and the records of who dealt with them. Records
 * live in a table of their own and point to their reminder, and their attachments are pictures
 * owned by the record. Whether a reminder is done follows from its records, so saving or deleting
 * one ends with settle. Pictures are uploaded in a request after the one that saves the record,
 * since they need its id.
 */
import { byId, contains, isWithin } from '@/service/lookups'
import { type Fields, Parameters } from '@/service/parameters'
import { insist, ok, page, rowsOfPage } from '@/service/reply'
import { attachmentsOf, processings, type Reminder, reminders, remindersOf, statusOf } from '@/service/reminders'
import type { World } from '@/service/world'
import { defineOperations } from './define'
import { pictureRow, removePictures, storePicture } from './pictures'

function reminderRow(world: World, reminder: Reminder) {
  const { id, number, type, head, due, cycle, info, standards, note, creator, created } = reminder
  return {
    tid: id, swdh: number, status: statusOf(world, reminder), head, dqTime: `${due}T00:00:00`, swType: type, info, creator,
    createTime: created, cycleNum: cycle ? `每${cycle}个月` : '', standards, note,
  }
}

function reminderOf(world: World, id: number): Reminder {
  const reminder = byId(reminders(world), id)
  insist(reminder, '该事务已不存在')
  return reminder
}

/** A reminder is done as soon as somebody has dealt with it, and open again when nobody has. */
function settle(world: World, id: number): void {
  reminderOf(world, id).isDone = processings(world).some(({ reminder }) => reminder === id)
}

export const reminderOperations = defineOperations({
  getTransactionType: ({ world }) => {
    // The types are whatever the reminders use, each once, in order of first appearance.
    const types = [...new Set(reminders(world).map(({ type }) => type))]
    return ok({ rows: types.map((itemID) => ({ gid: '事务类别', itemID })) })
  },

  getTransactionList({ query, user, world }) {
    // Used as a lookup: 1 gives false and keeps what is not overdue, 2 gives true and keeps only
    // what is. 0 or a number beyond the list gives undefined, which switches the filter off.
    const isOverdue = [undefined, false, true][query.number('isOverdue')]
    // Status is worked out by reminderRow, so the filters on it must come after that step. Status
    // 3 is the overdue one.
    const rows = remindersOf(world, user)
      .filter(({ type }) => !query.has('swType') || type === query.text('swType'))
      .filter(({ head, info }) => contains(query.text('composite'), head, info))
      .filter(({ due }) => isWithin(due, query, 'dqBeginTime', 'dqEndTime'))
      .map((reminder) => reminderRow(world, reminder))
      .filter(({ status }) => !query.number('status') || status === query.number('status'))
      .filter(({ status }) => isOverdue === undefined || (status === 3) === isOverdue)
    return page(rows, query)
  },

  getTransactionDetail: ({ query, world }) => ok({ transaction: reminderRow(world, reminderOf(world, query.number('tid'))) }),

  getTransactionProcess({ query, user, world }) {
    // Latest entered first. toReversed makes a copy, so the table keeps its order.
    const rows = processings(world).filter(({ reminder }) => reminder === query.number('tid')).toReversed()
    // The page is cut before the rows are built, so attachments are looked up just for the records
    // shown, while total still counts all of them.
    const transactionProcessList = rowsOfPage(rows, query).map((record) => ({
      tpid: record.id, tpPeople: record.person, tpPeopleId: record.personId, tpTime: `${record.day}T00:00:00`, tpNote: record.note,
      lastReviserSign: Number(record.userId === user.id), docList: attachmentsOf(world, record).map(pictureRow),
    }))
    return ok({ transactionProcessList, total: rows.length })
  },

  /** What is neither among the pictures nor among the documents that stay, goes. */
  addOrUpdateTransactionProcessAPP({ query, user, world }) {
    insist(query.has('tpTime') && query.has('tpPeople'), '请填写处理时间和处理人')
    const { id: reminder } = reminderOf(world, query.number('tid'))
    const all = processings(world)
    const stored = byId(all, query.number('tpid'))
    // A tpid of 0 means a new record; any other number must exist, or an edit of a deleted record
    // would silently create another.
    insist(stored || !query.number('tpid'), '该处理记录已不存在')
    insist(!stored || stored.userId === user.id, '只能修改自己的处理记录')
    const entry = {
      reminder, person: query.text('tpPeople'), personId: query.text('tpPeopleId'), day: query.text('tpTime').slice(0, 10),
      note: query.text('tpNote'), userId: user.id,
    }
    // An edit changes the stored object in place and keeps its id, so its attachments stay linked.
    const record = stored ? Object.assign(stored, entry) : { ...entry, id: world.nextId() }
    if (!stored) all.push(record)
    const kept = [...query.ids('keepPics'), ...query.ids('keepDocs')]
    removePictures(world, attachmentsOf(world, record).map(({ id }) => id).filter((id) => !kept.includes(id)))
    settle(world, reminder)
    // The message carries the id of the record, which the following upload has to send as tpid.
    return ok(null, { msg: String(record.id) })
  },

  AddOrUpdateTransactionProcessUploadAPP({ query, files, world }) {
    const record = byId(processings(world), new Parameters(JSON.parse(query.text('json') || '{}') as Fields).number('tpid'))
    insist(record, '该处理记录已不存在')
    insist(files.length, '没有收到图片')
    for (const file of files) storePicture(world, { type: 'process', hpid: record.id }, file)
    return { status: 1, msg: '上传成功' }
  },

  deleteTransactionProcess({ query, user, world }) {
    const all = processings(world)
    const record = byId(all, query.number('tpid'))
    insist(record, '该处理记录已不存在')
    insist(record.userId === user.id, '只能删除自己的处理记录')
    removePictures(world, attachmentsOf(world, record).map(({ id }) => id))
    all.splice(all.indexOf(record), 1)
    // Must follow the removal, as settle looks at the records that are left: deleting the only one
    // opens the reminder again, deleting one of two leaves it done.
    settle(world, record.reminder)
    return ok(null, { msg: '删除成功' })
  },
})
