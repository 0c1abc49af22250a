export { default as HelpBanner } from './HelpBanner.vue'
