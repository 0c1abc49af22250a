/** Loaded before any module: an older Node.js stumbles over the syntax of the others, or installs packages that never work. */
const [major, minor] = process.versions.node.split('.').map(Number)

if (!(major >= 24 || (major === 22 && minor >= 13) || (major === 20 && minor >= 19))) {
  console.error(`This needs Node.js 20.19 or newer, 22.13 or newer, or 24 and above. You have ${process.version}.`)
  process.exit(1)
}
