import { type ShallowRef, shallowRef } from 'vue'
import { configQuery } from '@/kw/api/goodsApi'
import type { CustomFieldRow } from '@/kw/api/types'

/** What the company calls its own fields. A record can be read without them, so nothing waits for them. */
export function useCaptions(): Readonly<ShallowRef<CustomFieldRow[]>> {
  const captions = shallowRef<CustomFieldRow[]>([])
  void configQuery().then(({ data }) => { captions.value = data.resData.rows })
  return captions
}
