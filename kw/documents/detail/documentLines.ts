import { computed, reactive, ref } from 'vue'
import { useAttempt } from '@/kw/components/useAttempt'
import { type PagedList, type PageRequest, type Page, type ShownList, usePagedList } from '@/kw/components/usePagedList'
import { mentions } from '../mentions'
import { PAGE_SIZE } from '../portions'

/** The lines of a stored document, searched by the user. */
export interface DocumentLines<Line> {
  shown: ShownList<Line>
  /** Of the whole document, whatever is searched for; unknown until they have arrived. */
  total: number | undefined
  search: (text: string) => Promise<void>
  reload: () => Promise<void>
}

/** For documents whose lines arrive at once: the search looks through what is there. */
export function linesAtOnce<Line extends object>(
  load: () => Promise<Line[]>, isFound: (line: Line, text: string) => boolean = mentions,
): DocumentLines<Line> & { all: readonly Line[] } {
  const { answer: all, hasFailed, refusal, attempt: reload } = useAttempt(load)
  const wanted = ref('')
  const rows = computed(() => (all.value ?? []).filter((line) => isFound(line, wanted.value)))

  return reactive({
    shown: {
      rows,
      filter: wanted,
      failed: computed(() => hasFailed.value ? all.value ? 'refresh' : 'start' : undefined),
      refusal,
      finished: computed(() => all.value !== undefined),
      loadMore: async () => undefined,
      retry: reload,
    },
    all: computed(() => all.value ?? []),
    total: computed(() => all.value?.length),
    search: async (text: string) => { wanted.value = text },
    reload,
  }) as DocumentLines<Line> & { all: readonly Line[] }
}

/** For documents whose lines come in pages: the server searches. */
export function linesByPage<Line>(load: (request: PageRequest<string>) => Promise<Page<Line>>): DocumentLines<Line> {
  const list: PagedList<Line, string> = usePagedList(load, { pageSize: PAGE_SIZE, filter: '' })
  return reactive({
    shown: list,
    total: computed(() => list.total),
    search: (text: string) => list.reload(text),
    reload: () => list.reload(),
  }) as DocumentLines<Line>
}
