import { t } from '@/kw/locale'
import { showToast } from '@/platform/feedback'
import { scanCode } from '@/platform/scanner'

/** The text of a scanned code. When there is none the user is told, and the text is empty. */
export async function scanText(): Promise<string> {
  const { result } = await scanCode()
  if (!result) void showToast(t('未识别到内容'))
  return result
}
