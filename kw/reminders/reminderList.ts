/*
 * Describes the reminders to the shared document list: how they are fetched, narrowed, drawn as
 * cards and opened. The caller picks the status the filter starts with. What is chosen in the bar
 * reaches `load`, which turns it into the fields of the request, and the two choosers at the end
 * deliver the values for type and overdue. The detail screen and the processing form are both
 * opened by `tid`, the key of the rows.
 */
import { SquareCheckBig } from '@lucide/vue'
import { getTransactionList, getTransactionType, type Reminder, type ReminderStatus } from '@/kw/api/reminderApi'
import { choose } from '@/kw/components/choose'
import { type DocumentList, withCount } from '@/kw/documents/list/documentList'
import { type Days, noDays } from '@/kw/documents/list/filterFields'
import { type Choice, noChoice } from '@/kw/forms/formFields'
import { t } from '@/kw/locale'
import { dayOf, parseTime } from '@/platform/dates'
import { showToast } from '@/platform/feedback'
import { openScreen } from '@/platform/navigation'
import { statuses, statusTags } from './statuses'

interface Filter {
  text: string
  status: ReminderStatus
  due: Days
  type: Choice
  overdue: Choice
}

export function reminderList(status: ReminderStatus): DocumentList<Reminder, Filter, number> {
  return {
    rowKey: 'tid',
    filter: { text: '', status, due: noDays, type: noChoice, overdue: noChoice },
    search: { key: 'text', hint: '输入负责人、关联内容查询' },
    async load({ page, pageSize, filter: { text, status, due, type, overdue } }) {
      // The type goes out by its name, the overdue choice by its number: 2 for 是, 1 for 否, and 0
      // where the id is empty.
      const { resData } = (await getTransactionList({
        composite: text, status, swType: type.name, isOverdue: overdue.id || 0, dqBeginTime: due.from, dqEndTime: due.to, info: '',
        pageIndex: page, pageSize,
      })).data
      return { ...resData, counts: resData.total }
    },
    // The total counts what the current filter finds, so only the chip of the status shown may
    // carry it. With status 1 shown, the chips for 2 and 3 get undefined.
    chips: ({ status: shown }, total) => [{
      key: 'status',
      options: statuses.map((value) => ({ value, text: withCount(statusTags[value].text, value === shown ? total : undefined) })),
    }],
    fields: [
      { key: 'due', type: 'days', caption: '到期日期', inBar: '到期日期', isBarOnly: true, isAhead: true },
      { key: 'type', type: 'choice', caption: '事务类别', inBar: '事务类别', isBarOnly: true, choose: chooseType },
      { key: 'overdue', type: 'choice', caption: '是否逾期', inBar: '是否逾期', isBarOnly: true, choose: chooseOverdue },
    ],
    card: ({ swdh, status, head, dqTime, swType, info, creator, createTime }) => ({
      number: swdh,
      tags: [statusTags[status]],
      subject: { caption: '关联内容', value: info },
      rows: [
        { caption: '到期时间', value: dayOf(dqTime) },
        { caption: '负责人', value: head, isUser: true },
        { caption: '事务类别', value: swType },
      ],
      by: creator,
      at: parseTime(createTime),
    }),
    open: ({ tid }) => openScreen('/pageC/reminder/reminderDetail/reminderDetail', { tid }),
    actions: {
      process: {
        caption: '去处理', icon: SquareCheckBig, isOffered: ({ status }) => status !== 2,
        run: ({ tid }) => openScreen('/pageC/reminder/reminderOper/reminderOper', { type: 'add', tid }),
      },
    },
  }
}

function chooseType(current: string): Promise<Choice | undefined> {
  return choose(async () => {
    const { rows } = (await getTransactionType()).data.resData
    // `load` sends the name, so the name has to be the `itemID` itself.
    return rows.map(({ itemID }) => ({ id: itemID, name: itemID }))
  }, { current, whenEmpty: () => showToast(t('事务类别为空'), 1000) })
}

function chooseOverdue(current: string): Promise<Choice | undefined> {
  // Neither id may be 0, which `load` sends when nothing is chosen.
  return choose([{ id: 2, name: t('是') }, { id: 1, name: t('否') }], { current })
}
