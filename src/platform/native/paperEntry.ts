// Entry of the process that prints documents through a printer's driver.

import koffi from 'koffi';
import { servePaperSteps } from './paperProcess.ts';
import { createPaperSteps } from './windowsPaper.ts';

servePaperSteps(createPaperSteps(koffi));
