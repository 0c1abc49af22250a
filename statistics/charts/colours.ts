/** Of a ring and of the table below it, by their place. */
export const sliceColours = [
  '#1890ff', '#51acff', '#79d3fd', '#31d071', '#bbef38', '#7c89fc', '#c286ff', '#ffa700', '#f5665a', '#3980bf',
] as const

export const emptyColour = '#c1c1c1'
