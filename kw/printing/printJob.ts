import type { PaperSize } from './paperSize'

/** Every copy of the first page, then those of the next. */
export class PrintJob {
  /** Labels that have come out, over all pages: here an interrupted job goes on. */
  done = 0
  isStopped = false

  /** For documents without a size of their own, `size` is that of the labels. */
  constructor(readonly pages: number, readonly copies: number, readonly size: PaperSize) {}

  /** One that was kept as a mere record. */
  static from(record: Pick<PrintJob, 'pages' | 'copies' | 'size' | 'done'>): PrintJob {
    return Object.assign(new PrintJob(record.pages, record.copies, record.size), { done: record.done })
  }

  get total(): number {
    return this.pages * this.copies
  }

  /** Some labels have come out, others have not. */
  get isUnfinished(): boolean {
    return this.done > 0 && this.done < this.total
  }

  /** From 0. */
  get page(): number {
    return Math.floor(this.done / this.copies)
  }

  /** From 1. */
  get copy(): number {
    return this.done % this.copies + 1
  }

  /** Ends early when it is stopped or when a label fails, which then is the next one. */
  async run(print: (page: number) => Promise<void>, pageDone: () => void): Promise<void> {
    while (this.done < this.total && !this.isStopped) {
      const isLastCopy = this.copy === this.copies
      await print(this.page)
      this.done += 1
      if (isLastCopy) pageDone()
    }
  }
}
