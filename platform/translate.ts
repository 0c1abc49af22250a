type Translator = (text: string) => string

let translator: Translator = (text) => text

/** The application gives its dictionary to the few texts that the platform shows itself. */
export function setTranslator(translate: Translator): void {
  translator = translate
}

export function translate(text: string): string {
  return translator(text)
}
