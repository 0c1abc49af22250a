/*
 * Gives each action on a stock document its icon; the `Record` type turns an action without one
 * into a type error.
 */
import { Copy, PackageCheck, Send, SquarePen, Stamp, Trash2, Truck, Undo2 } from '@lucide/vue'
import type { Component } from 'vue'
import type { DocumentAction } from '@/kw/stock-documents/actions/documentActions'

export const actionIcons: Record<DocumentAction, Component> = {
  audit: Stamp,
  push: Send,
  confirm: PackageCheck,
  ship: Truck,
  edit: SquarePen,
  resubmit: Send,
  copy: Copy,
  revoke: Undo2,
  remove: Trash2,
}
