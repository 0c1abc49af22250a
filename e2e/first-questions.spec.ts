/*
 * Opens a long list of screens one after the other while their scripts are held back, and checks
 * that each still asks the server its first questions and doesn't repeat them once the scripts
 * arrive. `screens` builds the addresses from the test's own data, so that detail screens point at
 * documents that exist. A route handler delays the scripts while a request listener notes the path
 * of each API request in `asked`.
 */
import type { Request } from '@playwright/test'
import { documentTabs } from '@/kw/documents/kinds'
import { demands } from '@/service/demands'
import type { Service } from '@/service/server'
import { sharedLink } from '@/service/sharedLink'
import { writeOffs } from '@/service/writeOffs'
import { expect, test } from './fixtures'
import { settled, top } from './steps'

/** Screens whose first questions go out before their code is there. */
function screens(service: Service, address: string): string[] {
  const { world } = service
  // `findLast` takes the latest document of each direction with status 4: direction 1 serves the
  // address with type=rk, direction 2 the one with type=ck.
  const [bought, sold] = [1, 2].map((way) => world.stockDocuments.findLast(({ direction, status }) => direction === way && status === 4)!)
  const [count, transfer, order] = [world.stockCounts.at(-1)!, world.transfers.at(-1)!, world.orders.at(-1)!]
  const item = encodeURIComponent(JSON.stringify({ id: count.id, mvdh: count.mvdh, itemcount: 1 }))
  return [
    ...documentTabs.map((_, tab) => `/pageC/docList/docList?current=${tab}`),
    '/pageC/docList/docList?cur=0&status=0&ismydoc=true&dwName=无',
    `/pageA/contactOrder/contactOrder?type=rk&mvdh=${bought!.mvdh}`,
    `/pageA/contactOrder/contactOrder?type=ck&mvdh=${sold!.mvdh}`,
    new URL(sharedLink(service, bought!, address)).hash.slice(1),
    `/pageC/docList/PDDetail/PDDetail?item=${item}`,
    `/pageC/docList/DBDetail/DBDetail?id=${transfer.id}`,
    '/pageA/order/purchaseList/purchaseList?msl=1&currentStatus=9', '/pageA/order/saleList/saleList?dwname=无',
    '/pageA/order/claimList/claimList', '/pageA/order/claimList/claimList?isLy=true',
    `/pageA/orderDetails/orderDetails?type=cg&orderId=${order.id}&orderIndex=${order.orderindex}`,
    '/pageA/order/procurementDemandList/procurementDemandList?status=1',
    `/pageA/order/procurementDemandList/procurementDemandDetail/procurementDemandDetail?mid=${demands(world).at(-1)!.id}`,
    '/pageB/scrapList/scrapList?pageSource=1', '/pageB/scrapList/scrapList?pageSource=2&isLy=true',
    `/pageB/scrapList/scrapDetail/scrapDetail?pageSource=1&orderIndex=${writeOffs(world).find(({ kind }) => kind === 'scrap')!.orderIndex}`,
    '/pages/goods/goods', '/pageA/publicGoods/publicGoods',
    `/pageB/goods/goods-details/goods-details?goods=${encodeURIComponent(JSON.stringify({ id: world.goods[0]!.id }))}`,
    '/pageA/ground/ground', '/pageA/undercarriage/undercarriage', '/pageA/shiftPark/shiftPark',
    '/pageC/addCkRk/addCkRk?pageType=rk', '/pageC/addCkRk/addCkRk?pageType=ck', '/pageC/Transfer/Transfer',
    '/pageA/order/purchase/purchase', '/pageA/order/sale/sale', '/pageA/order/claim/claim',
    '/pageA/order/procurementDemand/procurementDemand',
  ]
}

test('what a screen asks first goes out before its code has arrived, and only once', async ({ page, signIn, service, baseURL }) => {
  test.slow()
  await signIn()
  const index = await (await page.request.get('/kw/')).text()
  let asked: string[] = []
  let codeArrives = Promise.resolve()
  page.on('request', (request) => { if (request.url().includes('/api/')) asked.push(operationOf(request)) })
  await page.route('**/assets/*.js', async (route) => {
    // Scripts named in the start page pass at once, since without them nothing could ask ahead.
    // The others wait for the promise that `codeArrives` holds when they are requested, so each
    // round of the loop holds back its own.
    if (!index.includes(route.request().url().split('/').at(-1)!)) await codeArrives
    await route.continue()
  })
  for (const screen of screens(service, baseURL!)) {
    let release = () => {}
    codeArrives = new Promise((resolve) => { release = resolve })
    // A change of the hash alone would keep the loaded page and its scripts. Leaving for an empty
    // page makes the next goto a full start.
    await page.goto('about:blank')
    asked = []
    await page.goto(`/kw/#${screen}`)
    await expect.poll(() => asked.length, screen).toBeGreaterThan(0)
    await settled(page)
    const ahead = [...asked]
    release()
    await top(page).locator('h1').first().waitFor()
    await settled(page)
    // With /a and /b asked ahead, a later list of /a, /b, /c, /a is filtered and sorted to /a, /a,
    // /b and fails, while /c is allowed as a new question.
    expect(asked.filter((operation) => ahead.includes(operation)).sort(), screen).toEqual(ahead.sort())
  }
})

function operationOf(request: Request): string {
  return new URL(request.url()).pathname
}
