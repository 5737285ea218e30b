// The process that brings one document through a printer's driver, and ends with it.

import koffi from 'koffi';
import { servePaperSteps } from './paperProcess.ts';
import { createPaperSteps } from './windowsPaper.ts';

servePaperSteps(createPaperSteps(koffi));
