// The log of who did what, as the owner reads it.

import type { JsonRecord } from '../../../src/rules/values.ts';
import { dayFormatter, shortDate } from '../../businessDay.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Business, Stored } from '../../state/records.ts';
import { idOf, textOf } from '../../values.ts';
import { AUDIT_MODULES, AuditAction } from '../auditTrail.ts';
import type { Endpoint } from '../endpoint.ts';
import { notFound, pageOf, success } from '../replies.ts';

const NEEDS = ['ACCESS_AUDIT_VIEW'] as const;
const DESKTOP = 1; // every call comes from a desktop program on this computer
const LOOPBACK = '127.0.0.1';

const actionNames = new Map<number, string>(Object.entries(AuditAction).map(([name, code]) => [code, name]));

export function auditCalls(cloud: Cloud): Endpoint[] {
  const rowsOf = ({ timeZone }: Business) => {
    const dayOf = dayFormatter(timeZone);
    const clock = new Intl.DateTimeFormat('en-US', { timeZone, hour: '2-digit', minute: '2-digit' });
    return ({ id, createdAt, fields }: Stored<'audit'>): JsonRecord => ({
      id,
      refTypeName: AUDIT_MODULES.find(({ value }) => value === fields.module)?.label ?? '',
      typeName: actionNames.get(fields.action) ?? '',
      type: fields.action,
      description: fields.description,
      updatedById: fields.userId,
      updatedUserDisplayName: cloud.users.get(fields.userId)?.userName ?? '',
      updatedTime: `${shortDate(dayOf(createdAt))} ${clock.format(createdAt).replace(/\s/, ' ')}`,
      channelType: DESKTOP,
      ipAddress: LOOPBACK,
    });
  };

  return [
    {
      method: 'POST',
      pattern: '/v3/Audit/list',
      needs: NEEDS,
      run({ business, body }) {
        const dayOf = dayFormatter(business.timeZone);
        const [module, action] = [idOf(body.objectType), idOf(body.actionType)];
        const [from, to] = [textOf(body.fromDate), textOf(body.toDate)];
        const found = cloud.tables.audit.all(business.businessId).filter(({ createdAt, fields }) => {
          const day = dayOf(createdAt);
          return (
            (module === 0 || fields.module === module) &&
            (action === 0 || fields.action === action) &&
            (from === '' || day >= from) &&
            (to === '' || day <= to)
          );
        });
        const { rows, info } = pageOf(found.toReversed(), body);
        return success({ data: rows.map(rowsOf(business)), info });
      },
    },
    {
      method: 'GET',
      pattern: '/v3/Audit/Types',
      needs: NEEDS,
      run: () => success({ data: AUDIT_MODULES.map(({ value, label }) => ({ value, label })) }),
    },
    {
      method: 'GET',
      pattern: '/v3/Audit/Detail/:auditId',
      needs: NEEDS,
      run({ business, params }) {
        const entry = cloud.tables.audit.byId(business.businessId, idOf(params.auditId));
        return entry ? success({ audit: rowsOf(business)(entry), details: entry.fields.changes }) : notFound();
      },
    },
  ];
}
