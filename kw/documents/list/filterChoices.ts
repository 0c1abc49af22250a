import { queryConf } from '@/kw/api/orderDocApi'
import { getallappUser } from '@/kw/api/userApi'
import { choose } from '@/kw/components/choose'
import { captionsOf, type CustomCaption } from '@/kw/forms/customFields'
import type { Choice } from '@/kw/forms/formFields'
import type { FieldGroup } from '@/kw/forms/formPages'
import { customQuery, noCustomWish } from './filterFields'

export async function chooseUser(current?: string): Promise<Choice | undefined> {
  const user = await choose(async () => (await getallappUser()).data.resData.rows, { arePeople: true, current })
  return user && { id: user.id, name: user.name }
}

/** The text fields that the company has added to such documents, as far as they can be searched; their keys begin with `prefix`. */
export async function documentFields(group: FieldGroup, prefix: 'Res' | 'res'): Promise<CustomCaption[]> {
  const fields = captionsOf((await queryConf()).data.resData.rows, group, { 文本型: prefix })
  return fields.filter(({ key }) => key in customQuery(noCustomWish, prefix))
}
