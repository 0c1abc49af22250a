import type { Goods, Picture } from '../world'

const colours = ['#f59f4c', '#5b8def', '#3fb27f', '#e0696b', '#8f7ae5', '#2fa7b8', '#c98a3b']

/** A drawn stand-in for a photo: a parcel in the colour of its type, with the first letters of the name. */
export function drawGoods({ id, hpmc, lbid }: Goods): Picture {
  const colour = colours[lbid % colours.length]!
  const label = hpmc.slice(0, 2).replace(/[&<>"]/g, '')
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 200">
<rect width="200" height="200" fill="#f4f1ec"/>
<path d="M100 32 164 62v70l-64 32-64-32V62z" fill="${colour}"/>
<path d="M36 62l64 32 64-32-64-30z" fill="#fff" opacity=".35"/>
<path d="M100 94v70l64-32V62z" opacity=".12"/>
<text x="100" y="190" font-family="sans-serif" font-size="20" text-anchor="middle" fill="#6b6259">${label}</text>
</svg>`
  return {
    id, type: 0, hpid: id, fileName: `${id}.svg`, path: `goods/${id}.svg`,
    mime: 'image/svg+xml', data: Buffer.from(svg), ord: 1,
  }
}
