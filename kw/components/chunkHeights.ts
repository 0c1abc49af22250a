/** The chunks that are drawn, and the empty space that stands for the others. */
export interface NearChunks {
  first: number
  /** The one after the last. */
  end: number
  above: number
  below: number
}

const USUAL_CHUNK_HEIGHT = 400

/** Knows what the chunks of a list take up: as measured when they were last drawn, else as the latest one. */
export class ChunkHeights {
  private readonly measured: number[] = []
  private usual = USUAL_CHUNK_HEIGHT

  measure(place: number, height: number): void {
    this.measured[place] = height
    this.usual = height
  }

  /** The chunks that touch the part between `top` and `bottom`; at least one, as long as there is any. */
  near(count: number, top: number, bottom: number): NearChunks {
    let first = 0
    let above = 0
    while (first < count - 1 && above + this.heightOf(first) < top) {
      above += this.heightOf(first)
      first += 1
    }
    let end = first
    let reached = above
    while (end < count && (end === first || reached < bottom)) {
      reached += this.heightOf(end)
      end += 1
    }
    let below = 0
    for (let place = end; place < count; place += 1) below += this.heightOf(place)
    return { first, end, above, below }
  }

  /** The height above a place that may lie within a chunk. */
  above(place: number): number {
    let height = (place % 1) * this.heightOf(Math.floor(place))
    for (let chunk = 0; chunk < Math.floor(place); chunk += 1) height += this.heightOf(chunk)
    return height
  }

  private heightOf(place: number): number {
    return this.measured[place] ?? this.usual
  }
}
