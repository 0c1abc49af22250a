import { computed, type MaybeRefOrGetter, reactive, toValue } from 'vue'
import { readProfile } from '@/kw/api/session'
import { companySettings, isSwitchedOn } from '@/kw/company/company'
import type { Query } from '@/platform/navigation'
import type { Kind } from '../kinds'
import { hasPrices, seesPrices } from '../prices'

/** What the reader may see of a document, and which of it his company uses. */
export interface DocumentView {
  /** Nothing can be changed, and nothing of the reader's own company counts. */
  isShared: boolean
  showsPrices: boolean
  isQuantityOnly: boolean
  hasTax: boolean
  /** Prices and amounts of the lines are those with tax; a tap on one changes it for all. */
  isTaxInclusive: boolean
  hasLocations: boolean
  hasBatches: boolean
  hasProjects: boolean
}

/**
 * Made once for a screen. Where only the document knows its `kind`, nobody sees prices before it has come. A shared view
 * tells nothing of the reader's own company: the link alone says what it shows, and prices only of the kinds that are
 * `pricedByLink`.
 */
export function documentView(
  query: Query, isShared: boolean, kind: MaybeRefOrGetter<Kind | undefined>, { pricedByLink = true } = {},
): DocumentView {
  const isUnpriced = computed(() => {
    const known = toValue(kind)
    return query.text('isOnlyManageMsl') === 'true' || (known !== undefined && !hasPrices(known))
  })
  if (isShared) {
    return reactive({
      isShared,
      isQuantityOnly: isUnpriced,
      showsPrices: pricedByLink && query.text('isShowJe') === 'true',
      hasTax: false, isTaxInclusive: false, hasLocations: false, hasBatches: false, hasProjects: false,
    })
  }
  const company = companySettings()
  return reactive({
    isShared,
    showsPrices: computed(() => {
      const known = toValue(kind)
      return known !== undefined && seesPrices(known)
    }),
    isQuantityOnly: computed(() => company.isQuantityOnly || isUnpriced.value),
    hasTax: company.hasTax,
    isTaxInclusive: company.hasTax,
    hasLocations: Boolean(readProfile().isstratkw),
    hasBatches: company.hasBatches,
    hasProjects: isSwitchedOn('项目管理', '全局设置'),
  })
}
