import { openScreen } from '@/platform/navigation'

const CUSTOM_FIELDS = '/pageB/paramSetting/CustomFieldsSetting/CustomFieldsSetting'

/** What can be set up about the form of a stock document or a transfer, for `openSettings`. */
export function documentSettings(customFields: 'crk' | 'db', pageType: 'rk' | 'ck' | 'db'): [caption: string, open: () => void][] {
  return [
    ['自定义字段设置-单据', () => openScreen(CUSTOM_FIELDS, { id: customFields })],
    ['自定义字段设置-单据明细', () => openScreen(CUSTOM_FIELDS, { id: `${customFields}Info` })],
    ['单据录入模板定制', () => openScreen('/pageA/fieldDisplay/fieldDisplay', { pageType })],
  ]
}
