/*
 * Checks the request bodies that `applicationBody` builds for both kinds of document. Each test
 * fills a fresh application, then compares what is left after a trip through JSON with the
 * expected fields.
 */
import { expect, test } from 'vitest'
import { applicationBody, newApplication } from './application'

/**
 * The second line has no `hpd_id` and null prices, so it shows the fallbacks: `id` null, `dj` and
 * `zj` 0.
 */
const lines = [{ hpid: 7, movedId: 4, hpd_id: 9, msl: 2, dj: 3, zj: 6, bz: '裂' }, { hpid: 8, msl: 1, dj: null, zj: null }]
const files = [{ id: 5, imageURL: 'a.pdf', fileName: 'a.pdf' }]

test('a scrap application names a scrap warehouse and what its goods are worth', () => {
  // The picture with an empty id must not appear in `remainimgids`, which leaves 3 from the
  // pictures and 5 from the files.
  const application = { ...newApplication(false), lines, files, pictures: [{ id: 3, ImageURL: 'a.png' }, { id: '', ImageURL: 'blob:b' }] }
  Object.assign(application.header, { date: '2024-03-05', warehouse: { id: 1, name: '主仓' }, scrapWarehouse: { id: 2, name: '报废仓' } })
  // The JSON trip drops undefined fields, which is why the second line has no `note` at all.
  expect(JSON.parse(JSON.stringify(applicationBody('df', application, { id: 6, isRequisitioner: false })))).toEqual({
    scrapAddOrUpdateMain: {
      mvdt: '2024-03-05', orderIndex: '', orgin: 2, orginId: 1, lyMan: '', sourceOrderIndex: '', ckId: 2, departmentId: null,
      reason: '', note: '', operateOrgin: '手机端', scrapId: 6,
    },
    scrapAddOrUpdateDetailList: [
      { id: 9, hpid: 7, msl: 2, dj: 3, zj: 6, note: '裂', movedId: 0 }, { id: null, hpid: 8, msl: 1, dj: 0, zj: 0, movedId: 0 },
    ],
    remainimgids: [3, 5],
  })
})

test('a loss report names neither, and of what a person holds the very piece', () => {
  const application = { ...newApplication(false), lines: lines.slice(0, 1) }
  Object.assign(application.header, { source: 1, holder: { id: '李伟', name: '李伟' }, department: { id: '', name: '' } })
  const body = JSON.parse(JSON.stringify(applicationBody('ds', application, { id: null, isRequisitioner: true })))
  // With source 1 the line keeps its `movedId` 4; the scrap application above, with source 2,
  // sends 0 for the same line.
  expect(body.lossAddOrUpdateDetailList).toEqual([{ id: 9, hpid: 7, msl: 2, note: '裂', movedId: 4 }])
  expect(body.lossAddOrUpdateMain).toMatchObject({ orgin: 1, orginId: 0, lyMan: '李伟', departmentId: '', isPublic: true, lossId: null })
  expect(body.lossAddOrUpdateMain).not.toHaveProperty('ckId')
})
