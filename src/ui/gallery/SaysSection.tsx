import { Lock, ShoppingCart } from 'lucide-react';
import { useState } from 'react';
import { Button } from '../kit/buttons/Button.tsx';
import { EmptyState } from '../kit/empty/EmptyState.tsx';
import { Badge } from '../kit/says/Badge.tsx';
import { Banner } from '../kit/says/Banner.tsx';
import { Chip } from '../kit/says/Chip.tsx';
import { Count } from '../kit/says/Count.tsx';
import { ErrorAlert } from '../kit/says/ErrorAlert.tsx';
import { ProgressLine } from '../kit/says/ProgressLine.tsx';
import { StatusStrip } from '../kit/says/StatusStrip.tsx';
import { UploadChip } from '../kit/says/UploadChip.tsx';
import { DetailSkeleton } from '../kit/skeletons/DetailSkeleton.tsx';
import { FormSkeleton } from '../kit/skeletons/FormSkeleton.tsx';
import { ListSkeleton } from '../kit/skeletons/ListSkeleton.tsx';
import { SettingsSkeleton } from '../kit/skeletons/SettingsSkeleton.tsx';
import { ToolbarListSkeleton } from '../kit/skeletons/ToolbarListSkeleton.tsx';
import { Example, State } from './Example.tsx';
import { FloatingStrip } from './FloatingStrip.tsx';
import type { SectionProps } from './samples.ts';
import { saysTexts } from './texts/saysTexts.ts';

export function SaysSection({ texts }: SectionProps) {
  const t = texts(saysTexts);
  const [refused, setRefused] = useState(true);
  const [filters, setFilters] = useState(['cash', 'days']);
  const without = (filter: string) => () => setFilters(filters.filter((one) => one !== filter));
  return (
    <>
      <Example name="ErrorAlert" width={430}>
        <div className="stack">
          {refused && (
            <ErrorAlert onClose={() => setRefused(false)}>
              {t.nameRequired}
              <br />
              {t.wrongMobile}
            </ErrorAlert>
          )}
          <ErrorAlert kind="warning">{t.customerNeeded}</ErrorAlert>
          <ErrorAlert kind="info">{t.typeAmount}</ErrorAlert>
          <ErrorAlert kind="done">{t.codeVerified}</ErrorAlert>
        </div>
      </Example>
      <Example name="Banner" width={420}>
        <div className="stack">
          <Banner icon={<Lock />}>{t.viewOnly}</Banner>
          <Banner
            kind="info"
            action={
              <Button kind="outline" size="row">
                {t.switch}
              </Button>
            }
          >
            {t.otherBusiness}
          </Banner>
          <Banner kind="error">{t.noMethods}</Banner>
        </div>
      </Example>
      <Example name="StatusStrip" width={660}>
        <div className="stack strips">
          <StatusStrip tone="amber" text={t.waiting} note={t.notIncluded} onClick={() => {}} />
          <StatusStrip tone="red" text={t.alarm} onClick={() => {}} />
          <StatusStrip tone="amber" text={t.signIn} action={t.signInAgain} onClick={() => {}} />
          <StatusStrip tone="green" text={t.uploaded} />
          <StatusStrip tone="amber" text={t.waiting} round onClick={() => {}} />
        </div>
      </Example>
      <Example name="StatusStrip" kind="over a page">
        <FloatingStrip text={t.waiting} action={t.float} />
      </Example>
      <Example name="Badge">
        <div className="plain-card stack">
          <Badge kind="success">{t.paid}</Badge>
          <Badge kind="warning">{t.pending}</Badge>
          <Badge kind="info">{t.partial}</Badge>
          <Badge kind="danger">{t.refund}</Badge>
          <Badge kind="muted">{t.off}</Badge>
        </div>
      </Example>
      <Example name="Count">
        <Count count={9.25} />
        <Count count={2} red />
        <Count count={120} text="99+" red />
        <JumpingCount text={t.add} />
      </Example>
      <Example name="Chip">
        {filters.includes('cash') && (
          <Chip removeLabel={`${t.remove}: ${t.cash}`} onRemove={without('cash')}>
            {t.cash}
          </Chip>
        )}
        {filters.includes('days') && (
          <Chip removeLabel={`${t.remove}: 24-Dec – 30-Dec`} onRemove={without('days')}>
            <span className="num">24-Dec – 30-Dec</span>
          </Chip>
        )}
      </Example>
      <Example name="UploadChip">
        <div className="stack">
          <span>
            <b>10494</b>
            <UploadChip text={t.notYet} />
          </span>
          <span>
            <b>10488</b>
            <UploadChip text={t.rejected} tone="red" />
          </span>
        </div>
      </Example>
      <Example name="ProgressLine" width={560}>
        <div className="plain-card stack">
          <ProgressLine steps={[t.details, t.otp, t.business]} current={1} />
          <span>{t.downloading}</span>
          <ProgressLine share={0.38} label={t.downloading} />
        </div>
      </Example>
      <Example name="EmptyState" width={300}>
        <div className="plain-card">
          <EmptyState title={t.noData} hint={t.hold}>
            <Button kind="outline">{t.back}</Button>
          </EmptyState>
        </div>
      </Example>
      <Example name="EmptyState" kind="compact" width={290}>
        <div className="plain-card">
          <EmptyState compact title={t.noCustomers}>
            <Button kind="outline">{t.create}</Button>
          </EmptyState>
        </div>
      </Example>
      <Example name="EmptyState" kind="with its own icon" width={260}>
        <div className="plain-card">
          <EmptyState compact icon={<ShoppingCart />} title={t.cartEmpty} hint={t.tapProduct} />
        </div>
      </Example>
      <Example name="ListSkeleton" width={620}>
        <ListSkeleton cols={5} />
      </Example>
      <Example name="ToolbarListSkeleton" width={560}>
        <ToolbarListSkeleton count={4} />
      </Example>
      <Example name="DetailSkeleton" width={300}>
        <DetailSkeleton rows={4} />
      </Example>
      <Example name="FormSkeleton" width={300}>
        <FormSkeleton fields={3} />
      </Example>
      <Example name="SettingsSkeleton" width={420}>
        <SettingsSkeleton sections={1} />
      </Example>
    </>
  );
}

function JumpingCount({ text }: { readonly text: string }) {
  const [count, setCount] = useState(0);
  return (
    <State name="Press it">
      <Button onClick={() => setCount(count + 1)}>
        {text}
        <Count count={count} jumps />
      </Button>
    </State>
  );
}
