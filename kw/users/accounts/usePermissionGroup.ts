/*
 * Loads a permission group for viewing or editing, or the rights for a new one, and keeps what is
 * entered through a dropped page and through changes by others. The group is named by the address
 * or by a host app. Loading needs both a name and a session, and whichever comes last starts it.
 * What is read passes through `readPermissions` or `permissionLists` before it reaches the form.
 */
import { ref, shallowRef } from 'vue'
import { everyRow } from '@/kw/api/everyRow'
import { insistOnRecord } from '@/kw/api/requestEnded'
import type { Id } from '@/kw/api/types'
import { bindpublicuserright, updatepublicuerrightinit } from '@/kw/api/userApi'
import { queryCk, type WarehouseRecord } from '@/kw/api/warehouseSettingApi'
import { useAttempt } from '@/kw/components/useAttempt'
import { t } from '@/kw/locale'
import { useOthersChanges, withWords } from '@/kw/saving/useOthersChanges'
import { isHosted, whenSignedIn } from '@/kw/session/hostedSession'
import { publishToHost } from '@/platform/hostBridge'
import { useDraft, useQuery } from '@/platform/navigation'
import { rightName } from '@/user-groups/rights'
import { type EditedPermissions, permissionLists, permissionParts, readPermissions, takeParts } from './permissionGroup'

/** `set` is for people who are in no group. */
export type Mode = 'add' | 'detail' | 'edit' | 'set'

/**
 * The other parts are rights, whose names come from the group itself.
 */
const captions: Record<string, string> = { name: '权限组名称', warehouses: '管辖仓库' }

/** The permission group that the address or a host app names, with all that can be ticked for it. */
export function usePermissionGroup() {
  const query = useQuery()
  const mode = ref<Mode>(modeOf(query.text('type')))
  const id = ref<Id>(query.number('id') ?? '')
  const group = ref<EditedPermissions>({ name: '', rights: [], isEverywhere: true, warehouses: [] })
  // Replaced as a whole on each load; a change inside a record would not be noticed.
  const warehouses = shallowRef<WarehouseRecord[]>([])
  const isReady = ref(false)
  /** What was being entered when the phone dropped the page. */
  useDraft('mode', mode, { isEntry: false })
  // Relies on the draft of the mode above having been taken up already. While this is true, `load`
  // leaves the entry alone, also on a second try after a failure.
  let isRecalled = useDraft('entry', group) && mode.value !== 'detail'

  // Both sides are compared as parts: one for the name, one for the warehouses and those of the
  // rights. `take` writes into the group on the screen.
  const others = useOthersChanges({
    entered: () => permissionParts(group.value),
    load: async () => permissionParts(await read()),
    take: (parts) => takeParts(group.value, parts),
    nameOf: (part, now) => withWords(t(captions[part] ?? rightName(group.value.rights, part) ?? ''), now),
  })

  const { hasFailed, refusal, attempt: load } = useAttempt(async () => {
    const asked = id.value
    const [{ data: list }, stored] = await Promise.all([queryCk(everyRow), read()])
    // The host may have named another one meanwhile.
    if (asked !== id.value) return
    warehouses.value = list.resData.rows
    // A recalled entry is kept in place of what the server holds, but the warehouses are new in
    // either case.
    if (!isRecalled) {
      group.value = stored
      others.begin()
    }
    isReady.value = true
  })

  // Without an id this is a new group: the server's list of rights, no name, and every warehouse.
  // With one, a missing record ends in the given message.
  async function read(): Promise<EditedPermissions> {
    if (id.value) return readPermissions(insistOnRecord((await updatepublicuerrightinit({ groupId: id.value })).data.resData, '权限组不存在'))
    const { rows } = (await bindpublicuserright()).data.resData
    return { name: '', rights: permissionLists(rows), isEverywhere: true, warehouses: [] }
  }

  /** A host names the group once it has opened the screen, and hands its session in before or after that. */
  let isNamed = !isHosted() || query.has('type')
  // If the session comes first, `show` loads as soon as the group is named; if the name comes
  // first, the callback below does.
  let isSignedIn = false
  whenSignedIn(() => {
    isSignedIn = true
    // Once a group is ready, a further call loads nothing.
    if (isNamed && !isReady.value) void load()
  })
  publishToHost({
    getPermissionGroupsId: (named, type) => open(named, type),
    // Takes both values in one JSON text, where the function above gets them one by one.
    getPermissionGroupsIdIOS(text) {
      const { id: named, type } = JSON.parse(text) as { id?: string, type?: string }
      open(named, type)
    },
  })

  function open(named: string | number | undefined, type = 'add'): void {
    isNamed = true
    // "12" becomes 12, while a missing id, "0" or a text that is no number becomes empty, which
    // `read` takes for a new group.
    show(Number(named) || '', modeOf(type))
  }

  // The id changes first, so that a load still under way for another group finds the difference
  // and drops its answer. The recalled entry belonged to the group before; if it stayed in force,
  // the new one would never be filled in.
  function show(shown: Id, how: Mode): void {
    id.value = shown
    mode.value = how
    isRecalled = false
    isReady.value = false
    if (isSignedIn) void load()
  }

  return { mode, id, group, warehouses, isReady, hasFailed, refusal, load, show, merge: others.merge }
}

function modeOf(type: string): Mode {
  return type in { detail: 1, edit: 1, set: 1 } ? type as Mode : 'add'
}
