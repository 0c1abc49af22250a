/*
 * Starts the Datadisplay front end by handing its routes to startFrontEnd.
 */
import { startFrontEnd } from '@/hosted/start'
import { routes } from './routes'

void startFrontEnd('Datadisplay', routes)
