// The process that brings documents through a printer's driver.

import koffi from 'koffi';
import { servePaperSteps } from './paperProcess.ts';
import { createPaperSteps } from './windowsPaper.ts';

servePaperSteps(createPaperSteps(koffi));
