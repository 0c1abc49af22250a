export { locationEnvironment } from './locations'
