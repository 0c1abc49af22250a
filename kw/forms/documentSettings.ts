import { openScreen } from '@/platform/navigation'
import { type FieldGroup, formPages, type PageName } from './formPages'

/** What opens the settings of a form, for `openSettings`. */
export type SettingsPlace = [caption: string, open: () => void]

/** What can be set up about the form of a document. */
export function documentSettings(page: Exclude<PageName, 'hp'>): SettingsPlace[] {
  const { header } = formPages[page]
  const display: SettingsPlace = ['单据录入模板定制', () => openScreen('/pageA/fieldDisplay/fieldDisplay', { pageType: page })]
  if (header === 'crk' || header === 'db') {
    return [['自定义字段设置-单据', openFields(header)], ['自定义字段设置-单据明细', openFields(`${header}Info`)], display]
  }
  return [['自定义字段设置', openFields(header)], display]
}

export function openFields(id: FieldGroup): () => void {
  return () => openScreen('/pageB/paramSetting/CustomFieldsSetting/CustomFieldsSetting', { id })
}
