import { Camera } from 'lucide-react';
import { useIsOnline } from '../../../../base/useIsOnline.tsx';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { Checkbox } from '../../../../kit/choices/Checkbox.tsx';
import { FileButton } from '../../../../kit/choices/FileButton.tsx';
import { ErrorAlert } from '../../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { Translate } from '../../../../locales/translate.ts';
import type { PacketDesk, PacketView } from './packetDesk.ts';
import { packetErrorText } from './packetWords.ts';

interface PacketPhotoFillProps {
  readonly desk: PacketDesk<File>;
  readonly view: PacketView;
  /** Called when the photo was no help: moves the focus to the first field. */
  readonly onTypeIn: () => void;
}

function progressText(t: Translate, reading: NonNullable<PacketView['reading']>): string {
  if (reading === 'preparing') return t('packetPhoto.preparing');
  const ahead = reading !== 'uploading' && reading.state === 'queued' ? reading.queuePosition : 0;
  return ahead > 0 ? t('packetPhoto.waiting', { n: ahead }) : t('packetPhoto.reading');
}

/** Stands above the form of a new product: one photo can fill in six fields. */
export function PacketPhotoFill({ desk, view, onTypeIn }: PacketPhotoFillProps) {
  const { t, lang } = useLanguage();
  const isOnline = useIsOnline();
  const { reading, problem, note, usesPhoto } = view;
  const typeIn = () => {
    desk.forgetProblem();
    onTypeIn();
  };
  return (
    <Sheet>
      <div className="packet">
        <FileButton
          accept="image/*"
          camera
          icon={<Camera />}
          disabled={!isOnline || reading !== null}
          onFile={(photo) => void desk.read(photo, lang)}
        >
          {t('packetPhoto.button')}
        </FileButton>
        <p role="status">
          {!isOnline ? t('packetPhoto.needsInternet') : reading ? progressText(t, reading) : t('packetPhoto.hint')}
        </p>
        {reading && (
          <Button kind="outline" size="form" onClick={desk.cancel}>
            {t('common.cancel')}
          </Button>
        )}
      </div>
      <Checkbox checked={usesPhoto} onChange={desk.usePhoto}>
        {t('packetPhoto.usePhoto')}
      </Checkbox>
      {problem !== null ? (
        <ErrorAlert>
          {packetErrorText(t, problem)}{' '}
          <Button kind="link" onClick={typeIn}>
            {t('packetPhoto.typeItIn')}
          </Button>
        </ErrorAlert>
      ) : (
        note && <p role="status">{t(`packetPhoto.${note}`)}</p>
      )}
    </Sheet>
  );
}
