/** What phones of 2020 (iOS 14.5, Chrome 87) lack. The index page fetches it for them alone, before anything else. */
import 'core-js/modules/es.array.at'
import 'core-js/modules/es.array.find-last'
import 'core-js/modules/es.array.find-last-index'
import 'core-js/modules/es.object.has-own'
import 'core-js/modules/es.string.at-alternative'

// Where it is no property, frameworks write "false" into the attribute, which styles then take for a yes.
if (!('inert' in HTMLElement.prototype)) {
  Object.defineProperty(HTMLElement.prototype, 'inert', {
    get(this: HTMLElement) { return this.hasAttribute('inert') },
    set(this: HTMLElement, isInert: unknown) { this.toggleAttribute('inert', Boolean(isInert)) },
  })
}
