import { Placeholder, times, Words } from './Placeholder.tsx';
import { SkeletonBlock } from './SkeletonBlock.tsx';

export interface SettingsSkeletonProps {
  readonly sections?: number;
  readonly togglesPerSection?: number;
}

export function SettingsSkeleton({ sections = 3, togglesPerSection = 3 }: SettingsSkeletonProps) {
  return (
    <Placeholder className="settings-skeleton">
      {times(sections, (section) => (
        <section key={section}>
          <Words from={100} to={180} unit="px" height={16} />
          {times(togglesPerSection, (at) => (
            <div key={at}>
              <div>
                <Words from={40} to={70} />
                <Words from={50} to={80} height={10} />
              </div>
              <SkeletonBlock className="pill" width={44} height={22} />
            </div>
          ))}
        </section>
      ))}
      <SkeletonBlock width={120} height={40} />
    </Placeholder>
  );
}
