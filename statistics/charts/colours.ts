/** Of a ring and of the table below it, by their place. */
export const sliceColours = [
  '#1890ff', '#51acff', '#79d3fd', '#31d071', '#bbef38', '#7c89fc', '#c286ff', '#ffa700', '#f5665a', '#3980bf',
] as const

/** Where there are more parts than colours, these follow once more, darker each time. */
export function sliceColour(place: number): string {
  const light = 0.6 ** Math.floor(place / sliceColours.length)
  const parts = sliceColours[place % sliceColours.length]!.match(/\w\w/g)!
  return `rgb(${parts.map((part) => Math.round(parseInt(part, 16) * light)).join(', ')})`
}

export const emptyColour = '#c1c1c1'
