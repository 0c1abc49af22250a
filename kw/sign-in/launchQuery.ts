interface Launch {
  /** The invitation code that the sign-in screen continues with. */
  invitation: string
  /** What a work platform has opened the client for; it shows once somebody has signed in. */
  reminder?: Record<string, unknown>
}

export function readLaunch(texts: Record<string, string>): Launch {
  const invitation = texts.jsondata || invitationInLink(texts.q ?? '')
  return { invitation, reminder: readReminder(texts.transaction ?? '') }
}

/** The link in a QR code carries its code as it is: decoding would change one that holds a "%". */
export function invitationInLink(link: string): string {
  return /\?(?:.*?&)?jsondata=([^&]*)/.exec(link)?.[1] ?? ''
}

function readReminder(text: string): Record<string, unknown> | undefined {
  try {
    const record = JSON.parse(text) as { status?: unknown } | null
    return record?.status ? record as Record<string, unknown> : undefined
  } catch {
    return undefined
  }
}
