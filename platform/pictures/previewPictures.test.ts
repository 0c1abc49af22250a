/*
 * Checks that a preview whose code is still loading opens for the latest tap alone.
 */
import { expect, it, vi } from 'vitest'
import { overlays } from '@/platform/feedback/overlays'
import { current } from '@/platform/navigation/screen'
import type { Screen } from '@/platform/navigation/screen'
import { previewPictures } from './previewPictures'

vi.mock('./PicturePreview.vue', () => ({ default: {} }))

it('opens once for two taps, and not over another screen', async () => {
  void previewPictures(['a.png'])
  void previewPictures(['a.png'])
  await vi.dynamicImportSettled()
  expect(overlays).toHaveLength(1)
  // Closed here so that the count below starts from none.
  overlays[0]!.close()

  void previewPictures(['a.png'])
  // The screen changes while the import is pending.
  current.screen = {} as Screen
  await vi.dynamicImportSettled()
  expect(overlays).toHaveLength(0)
})
