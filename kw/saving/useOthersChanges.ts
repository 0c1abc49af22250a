import { ref } from 'vue'
import { insistOnAnswer } from '@/kw/api/insistOnAnswer'
import { RequestEnded } from '@/kw/api/requestEnded'
import { spokenName } from '@/kw/components/weComUserId'
import { joined, t } from '@/kw/locale'
import { showChoice } from '@/platform/feedback'
import { useDraft } from '@/platform/navigation'
import { mergeParts, type Parts } from './mergeParts'

const LONGEST_WORDS = 40

interface ChangedRecord {
  /** What stands in the form. */
  entered: () => Parts
  /** The same as it is stored by now. */
  load: () => Promise<Parts>
  /** Puts into the form what has become of both. */
  take: (parts: Parts) => void
  /** What people call a part. `now` is what the others have made of it: `withWords` adds it to the name. */
  nameOf: (part: string, now: unknown) => string | undefined
  /** What a part is compared by. */
  essence?: (part: unknown) => unknown
  /** Under which names parts are stored by now, where the server has given them new ones. */
  renamed?: (read: Parts, stored: Parts) => Map<string, string>
}

/** Several people may change one record at a time: the last save must not undo what the others have saved. */
export function useOthersChanges({ entered, load, take, nameOf, essence, renamed }: ChangedRecord) {
  const read = ref<Parts>()
  /** By the last save. Where another one follows, its answer was lost, or the server has refused it. */
  const sent = ref<Parts>()
  useDraft('read', read, { isEntry: false })
  useDraft('sent', sent, { isEntry: false })

  /** To be called when the form has read the record. */
  function begin(): void {
    read.value = copyOf(entered())
    sent.value = undefined
  }

  /** Brings in what others have saved since, and asks where they have changed the same. */
  async function merge(): Promise<void> {
    if (!read.value) return
    const stored = await insistOnAnswer(load())
    const names = renamed?.({ ...read.value, ...sent.value }, stored)
    // What was taken out and entered anew is still the same.
    const own = underNames(entered(), renamed?.(entered(), read.value))
    const versions = {
      read: underNames(read.value, names), entered: underNames(own, names), stored, sent: sent.value && underNames(sent.value, names),
    }
    const { parts, clashes } = mergeParts(versions, { essence })
    const keepsEntered = clashes.length === 0 || await asksToKeep(clashes, stored)
    take(keepsEntered ? parts : mergeParts(versions, { essence, keepsEntered: false }).parts)
    read.value = copyOf(versions.stored)
    sent.value = copyOf(entered())
  }

  async function asksToKeep(clashes: string[], stored: Parts): Promise<boolean> {
    const names = [...new Set(clashes.map((part) => nameOf(part, stored[part])))].filter(Boolean).join(t('、'))
    const keeps = await showChoice({
      title: t('提示'), content: joined(t('其他人刚刚也修改了'), names || t('单据')),
      confirmText: t('保留我的'), cancelText: t('采用对方的'), showCancel: true,
    })
    if (keeps === undefined) throw new RequestEnded()
    return keeps
  }

  return { begin, merge }
}

/** The name of a part with its value, where that is a figure or a short text, or has such a name. */
export function withWords(name: string, value: unknown): string {
  const words = value && typeof value === 'object' && 'name' in value ? value.name : value
  const isShort = typeof words === 'number' || typeof words === 'string' && words !== '' && words.length <= LONGEST_WORDS
  return isShort ? `${name}${t('：')}${spokenName(String(words))}` : name
}

function underNames(parts: Parts, names?: Map<string, string>): Parts {
  return Object.fromEntries(Object.entries(parts).map(([name, part]) => [names?.get(name) ?? name, part]))
}

function copyOf(parts: Parts): Parts {
  return JSON.parse(JSON.stringify(parts))
}
