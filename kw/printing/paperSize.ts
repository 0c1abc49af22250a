/** Width and height in millimetres, and what people call it. */
export interface PaperSize {
  label: string
  value: [width: number, height: number]
}

declare module '@/platform/navigation' {
  interface Answers {
    papersize: [size: PaperSize]
  }
}

export function paperSize(width: number, height: number): PaperSize {
  return { label: `${width}*${height}mm`, value: [width, height] }
}

export const defaultSize = paperSize(77, 30)
export const commonSizes = [paperSize(50, 30), paperSize(50, 70)]
