/*
 * Holds one user group for a form and loads, adds, changes or deletes it on the server. The form
 * edits group, while stored keeps the last one read, for restore to go back to. Adding, changing
 * and deleting all go through carryOut, which asks first, holds the save lock while sending and
 * closes the form after success. When sending a change or deletion fails, look reads the group
 * again to find out what the server has now.
 */
import { ref, toRaw, toValue, type MaybeRefOrGetter } from 'vue'
import { insistOnRecord, lookAfterFailure, unlessRefused } from '@/kw/api/requestEnded'
import type { ApiReply, Id } from '@/kw/api/types'
import { useAttempt } from '@/kw/components/useAttempt'
import { t } from '@/kw/locale'
import { useLostAnswer } from '@/kw/saving/useLostAnswer'
import { useOthersChanges } from '@/kw/saving/useOthersChanges'
import { showToast } from '@/platform/feedback'
import { useSaveLock } from '@/platform/saving'
import type { GroupChange, UserGroupEnvironment } from './environment'
import { type EditedGroup, emptyGroup, groupBody, groupParts, readGroup, takeParts } from './group'
import { rightName } from './rights'

/** Stands for a group that is being set up: the server answers with all rights there are. */
const NEW: Id = -1

const captions: Record<string, string> = { name: '用户组名称', description: '描述' }

/** One user group, to be looked at, set up, changed or deleted. */
export function useUserGroup(environment: UserGroupEnvironment, id: MaybeRefOrGetter<Id> = NEW) {
  const { api, lookUp, confirm, tellSuccess, hintTime, hides } = environment
  const group = ref(emptyGroup())
  /** Before that, a change would take all rights away. */
  const isLoaded = ref(false)
  let stored: EditedGroup | undefined
  const read = async (groupid: Id) => insistOnRecord((await api.appusergroupdeatil({ groupid })).data.resData, '用户组不存在')
  const others = useOthersChanges({
    entered: () => groupParts(group.value),
    load: async () => groupParts(readGroup(await read(toValue(id)))),
    take: (parts) => takeParts(group.value, parts),
    nameOf: (part) => t(captions[part] ?? rightName(group.value.rights, part) ?? ''),
  })
  const { hasFailed, refusal, attempt: load } = useAttempt(async () => {
    // id may change while the answer is on its way: one for group 5 is dropped once id says 7.
    const groupid = toValue(id)
    const found = await read(groupid)
    if (groupid !== toValue(id)) return
    stored = readGroup(found)
    // A new one may have been named meanwhile.
    group.value = groupid === NEW ? { ...group.value, rights: readGroup(found).rights } : readGroup(found)
    others.begin()
    isLoaded.value = true
  })

  /** Takes back all that has been changed. */
  function restore(): void {
    group.value = stored ?? emptyGroup()
    if (!stored) void load()
  }

  const { saving, lockWhile } = useSaveLock()
  const { mayRepeat, answered } = useLostAnswer(id === NEW ? lookUp : undefined, 'userGroup')

  // Each send builds its body only when called, so a change goes out with what merge has brought
  // in. While saving, a second call returns before any question is asked.
  async function carryOut(change: GroupChange, send: () => Promise<{ data: ApiReply }>, close: () => void): Promise<void> {
    if (saving.value || !await mayRepeat() || !await confirm(change, group.value)) return
    await lockWhile(async () => {
      if (change === 'change') await others.merge()
      const { data } = await lookAfterFailure(answered(send), () => change !== 'add' && look(change, close))
      await tellSuccess(change, data)
      close()
    })
  }

  /** It may be changed or gone all the same. What has been entered stays. */
  async function look(wanted: GroupChange, close: () => void): Promise<void> {
    const found = await unlessRefused(read(toValue(id)))
    // With no record to be had, a wanted deletion counts as done and the form closes; a wanted
    // change leaves it open.
    if (!found) return wanted === 'remove' ? close() : undefined
    // restore puts stored itself into the ref, which hands out a proxy, so only the raw object can
    // be compared.
    const isRestored = toRaw(group.value) === stored
    stored = readGroup(found)
    if (isRestored) group.value = stored
  }

  // A name of blanks stops at the hint. A new group goes out with id 0 instead of -1, and an
  // existing one is not sent until it has loaded.
  async function store(close: () => void): Promise<void> {
    const groupid = toValue(id)
    if (!group.value.name.trim()) void showToast(t('用户组名称不能为空'), hintTime)
    else if (groupid === NEW) await carryOut('add', () => api.addappusergroup(groupBody(0, group.value)), close)
    else if (isLoaded.value) await carryOut('change', () => api.editappusergroup(groupBody(groupid, group.value)), close)
  }

  const remove = (close: () => void) => carryOut('remove', () => api.delusergroup({ ids: [toValue(id)] }), close)

  return { group, hides, isLoaded, hasFailed, refusal, load, restore, saving, store, remove }
}
