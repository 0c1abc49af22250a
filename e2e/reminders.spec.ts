/*
 * Follows an overdue reminder from the list of waiting work to a processing record with photos,
 * then edits, deletes and repeats that record. Routes are made to fail on the way, and the test
 * compares what the user is told with what the world really holds. Each part builds on the record
 * the one before it left behind.
 */
import { api } from '@/kw/api/urls'
import { processings, reminders, statusOf } from '@/service/reminders'
import { expect, test } from './fixtures'
import { answer, button, choosePhotos, loseAnswer, top } from './steps'

test('what is overdue is dealt with once, and the photo that failed follows alone', async ({ page, service, signIn, open }) => {
  const { world } = service
  const overdue = reminders(world).find((reminder) => statusOf(world, reminder) === 3)!
  // Taken before anything is submitted, so that the double tap below can be shown to add exactly
  // one record.
  const count = processings(world).length
  await signIn()
  await open('/pageD/wait/wait')
  const waiting = reminders(world).filter(({ isDone }) => !isDone).length
  await expect(button(page, /^事务提醒/)).toBeVisible()
  await expect(top(page).locator('.list-row', { hasText: '事务提醒' })).toContainText(String(waiting))
  await button(page, /^事务提醒/).click()
  await expect(button(page, /^逾期未处理\(/)).toHaveAttribute('aria-pressed', 'true')
  await top(page).locator('.document-card', { hasText: overdue.number }).getByRole('button', { name: '去处理' }).click()

  await button(page, '提交').click()
  await expect(page.getByText('请选择处理时间')).toBeVisible()
  await button(page, /^处理时间/).click()
  await page.locator('[aria-modal=true]').getByRole('button', { name: /确定|确认/ }).click()
  await button(page, /^处理人/).click()
  await button(page, world.people[1]!.name).click()
  await choosePhotos(page, [{ name: 'a.png' }, { name: 'b.png' }, { name: 'c.png' }])
  let uploads = 0
  await page.route(`**${api.AddOrUpdateTransactionProcessUploadAPP}*`, (route) => {
    uploads += 1
    // Only the second upload is refused, with status 0 and a message; the others reach the
    // service.
    return uploads === 2 ? route.fulfill({ json: { status: 0, msg: '存储空间已满' } }) : route.continue()
  })
  await button(page, '提交').dblclick({ delay: 20 })
  await answer(page, '1张图片未能保存：存储空间已满', '重新上传')
  // Three photos and one repeat make 4 uploads. A count of 6 would mean that the two already saved
  // were sent again.
  await expect.poll(() => uploads).toBe(4)
  await expect(top(page).locator('.document-card', { hasText: overdue.number })).toHaveCount(0)
  expect(processings(world)).toHaveLength(count + 1)
  const record = processings(world).at(-1)!
  await expect.poll(() => world.pictures.filter(({ type, hpid }) => type === 'process' && hpid === record.id).length).toBe(3)

  await open(`/pageC/reminder/reminderDetail/reminderDetail?tid=${overdue.id}`)
  await expect(top(page)).toContainText('已完成')
  await expect(button(page, '去处理')).toHaveCount(0)
  await top(page).getByRole('tab', { name: '处理记录' }).click()
  await expect(top(page).getByRole('button', { name: /^图片/ })).toHaveCount(3)
  // A file that isn't a photo is added behind the page's back, hence the reload. Editing the
  // remark must leave it in place: 3 photos and this one make the 4 expected below.
  world.pictures.push({
    id: world.nextId(), type: 'process', hpid: record.id, fileName: '回执.pdf', path: 'uploads/receipt.pdf', mime: 'application/pdf',
    data: Buffer.from('%PDF'), ord: 4,
  })
  await page.reload()
  await top(page).getByRole('tab', { name: '处理记录' }).click()
  await button(page, '修改').click()
  await top(page).getByRole('textbox', { name: '处理备注' }).fill('已处理')
  await button(page, '提交').click()
  await expect(top(page)).toContainText('已处理')
  expect(world.pictures.filter(({ type, hpid }) => type === 'process' && hpid === record.id)).toHaveLength(4)
  // The user sees a failure although the deletion went through, so the page has to load the
  // record's state anew for the button to vanish.
  await loseAnswer(page, 'deleteTransactionProcess*')
  await button(page, '删除').click()
  await answer(page, '确认删除此条操作记录吗?')
  await answer(page, '请求失败')
  await expect(button(page, '删除')).toHaveCount(0)

  await loseAnswer(page, 'addOrUpdateTransactionProcessAPP')
  await button(page, '去处理').click()
  await button(page, /^处理时间/).click()
  await page.locator('[aria-modal=true]').getByRole('button', { name: /确定|确认/ }).click()
  await button(page, /^处理人/).click()
  await button(page, world.people[1]!.name).click()
  await top(page).getByRole('textbox', { name: '处理备注' }).fill('又处理了一次')
  await button(page, '提交').click()
  await answer(page, '请求失败')
  // The same entry is submitted a second time after its answer was lost. Instead of quietly saving
  // it twice, the page points to the record that may exist already.
  await button(page, '提交').click()
  await answer(page, '可能已经保存成功', '查看')
  await expect(top(page).getByText('又处理了一次')).toBeVisible()
})
