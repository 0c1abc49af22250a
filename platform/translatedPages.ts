/**
 * Browsers that translate a page put elements of their own in the place of our texts, and would go on showing them when ours
 * change. A text that has changed takes its place again.
 */
export function keepTextsCurrent(): void {
  const translations = new WeakMap<Node, ChildNode>()
  const observer = new MutationObserver((changes) => {
    for (const { type, target, addedNodes: [translation], removedNodes: [text] } of changes) {
      if (type === 'characterData') {
        translations.get(target)?.replaceWith(target)
      } else if (text instanceof Text && translation?.nodeName === 'FONT') {
        translations.set(text, translation as ChildNode)
        observer.observe(text, { characterData: true })
      }
    }
  })
  observer.observe(document.body, { childList: true, subtree: true })
}
