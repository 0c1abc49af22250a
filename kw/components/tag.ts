/** A word or two about a record, such as its state. */
export interface Tag {
  text: string
  tone?: 'plain' | 'waiting' | 'good' | 'bad' | 'info'
}
