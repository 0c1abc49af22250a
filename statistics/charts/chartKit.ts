/*
 * Registers the parts of Chart.js that the charts draw with and sets defaults for all of them.
 * Charts have to take `Chart` from here to be sure that both have happened.
 */
import {
  ArcElement, BarController, BarElement, CategoryScale, Chart, DoughnutController, Filler, LinearScale, LineController,
  LineElement, PointElement, Tooltip,
} from 'chart.js'

Chart.register(
  ArcElement, BarController, BarElement, CategoryScale, DoughnutController, Filler, LinearScale, LineController,
  LineElement, PointElement, Tooltip,
)

/**
 * Read once, on loading: later changes of the page's style do not reach these defaults.
 */
const style = getComputedStyle(document.body)
Chart.defaults.font.family = style.fontFamily
Chart.defaults.font.size = 11
Chart.defaults.color = style.getPropertyValue('--ink-soft')
Chart.defaults.borderColor = style.getPropertyValue('--line')
Chart.defaults.maintainAspectRatio = false
Object.assign(Chart.defaults.plugins.tooltip, {
  displayColors: false, padding: 10, titleFont: { size: 12, weight: 'normal' }, bodyFont: { size: 14, weight: 'bold' },
})

export { Chart }
