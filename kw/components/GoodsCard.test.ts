// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { createApp } from 'vue'
import GoodsCard from './GoodsCard.vue'

test('sets the thousands of figures apart, but not the digits of a code', () => {
  const place = document.createElement('div')
  // The number 1500 gives a single group, "500", with its leading "1" outside; "69012345" and
  // "2024 款" are texts and must give none.
  const figures = [{ label: '编码', value: '69012345' }, { label: '规格', value: '2024 款' }, { label: '库存上限', value: 1500 }]
  createApp(GoodsCard, { goods: { hpmc: '螺丝' }, showsBatchMark: false, figures }).mount(place)
  expect([...place.querySelectorAll('.notes .group')].map((group) => group.textContent)).toEqual(['500'])
})
