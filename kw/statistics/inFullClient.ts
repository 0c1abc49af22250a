import type { Component } from 'vue'
import { withEnvironment } from '@/statistics/withEnvironment'

type Screen = () => Promise<{ default: Component }>

async function fetchEnvironment() {
  const { environment } = await import('./environment')
  return () => environment
}

/** A screen with figures, as a route of the full client. */
export function inFullClient(screen: Screen, properties?: Record<string, unknown>): Screen {
  return withEnvironment(screen, fetchEnvironment, properties)
}
