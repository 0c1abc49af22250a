export { rejectedDemands } from './list/demandList'
