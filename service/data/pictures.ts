/*
 * Draws SVG pictures as text, so that no image files have to be stored. `drawGoods` makes one
 * picture for an item on request, while the shared poster is drawn once, when the module loads.
 * That early call works because `drawPoster` is a hoisted function declaration; as a `const` it
 * would not be initialised yet. The poster's path ends in .png although its data is SVG, so `mime`
 * is what tells the type.
 */
import type { Goods, Picture } from '@/service/world'

const colours = ['#f59f4c', '#5b8def', '#3fb27f', '#e0696b', '#8f7ae5', '#2fa7b8', '#c98a3b']

/** A drawn stand-in for a photo: a parcel in the colour of its type, with the first letters of the name. */
export function drawGoods({ id, hpmc, lbid }: Goods): Picture {
  // Type 9 gives 9 % 7 = 2, the third colour. `lbid` must be a whole number from 0 up, as a
  // negative remainder finds no colour.
  const colour = colours[lbid % colours.length]!
  // Markup characters would break the SVG. They are removed after the cut, so "A&B" is left with
  // just "A".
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

/** Belong to no company: the client shows them under names of its own. */
export const commonPictures: Pick<Picture, 'path' | 'mime' | 'data'>[] = [{
  path: 'Files/Common/Function/miniapp/simpleAccountDesc.png',
  mime: 'image/svg+xml',
  data: Buffer.from(drawPoster('简易账号', [
    ['扫码即用', '扫一次二维码、填写姓名，就能使用'],
    ['无需建账号', '不占用系统用户，管理员不用逐个添加'],
    ['只有常用功能', '提交领用申请，查看申请进度和库存'],
    ['按权限组管理', '同一权限组的人看到相同的仓库和功能'],
  ])),
}]

function drawPoster(title: string, points: [heading: string, text: string][]): string {
  const rows = points.map(([heading, text], place) => {
    // Four cards start at 210, 340, 470 and 600, and the last ends at 710 of 770. A fifth would
    // run past the edge, so the height has to grow with it.
    const top = 210 + place * 130
    return `<rect x="40" y="${top}" width="670" height="110" rx="16" fill="#fff"/>
<circle cx="95" cy="${top + 55}" r="27" fill="#ff9800"/>
<text x="95" y="${top + 65}" font-size="28" fill="#fff" text-anchor="middle">${place + 1}</text>
<text x="145" y="${top + 48}" font-size="30" font-weight="600" fill="#1d2129">${heading}</text>
<text x="145" y="${top + 86}" font-size="25" fill="#5c6370">${text}</text>`
  })
  return `<svg xmlns="http://www.w3.org/2000/svg" width="750" height="770" viewBox="0 0 750 770" font-family="sans-serif">
<rect width="750" height="770" fill="#fff3e0"/>
<text x="375" y="125" font-size="48" font-weight="700" fill="#ba5700" text-anchor="middle">${title}</text>
${rows.join('\n')}
</svg>`
}
