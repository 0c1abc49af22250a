/*
 * Picks an icon for a file by the ending of its name, with a plain one for endings not listed.
 */
import { File, FileImage, FileSpreadsheet, FileText, Presentation } from '@lucide/vue'
import type { Component } from 'vue'

const icons: Record<string, Component> = {
  doc: FileText, docx: FileText, pdf: FileText, xls: FileSpreadsheet, xlsx: FileSpreadsheet,
  ppt: Presentation, pptx: Presentation, gif: FileImage,
}

/** By the ending of the file's name. */
export function fileIcon(name = ''): Component {
  // Without a dot, the whole name is looked up.
  return icons[name.slice(name.lastIndexOf('.') + 1)] ?? File
}
