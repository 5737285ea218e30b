// What a till reads about its user and its business right after the sign-in.

import type { JsonRecord } from '../../../src/rules/values.ts';
import { utcStamp } from '../../../src/rules/values.ts';
import { COUNTRIES } from '../../reference/countries.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Business, User } from '../../state/records.ts';
import type { Endpoint } from '../endpoint.ts';
import { permissionsOf } from '../permission.ts';
import { success } from '../replies.ts';
import { businessList } from './signIn.ts';

export function settingRows(business: Business, origin: string): JsonRecord[] {
  return Object.entries(business.settings).map(([name, value]) => ({
    name,
    value: name === 'RECEIPT.BILLLOGOWEBURL' && value !== '' ? `${origin}/images/${value}` : value,
  }));
}

export function businessDetail(business: Business): JsonRecord {
  return {
    businessId: business.businessId,
    businessName: business.businessName,
    businessTypeId: business.businessTypeId,
    businessPhone: business.businessPhone,
    businessTaxNumber: business.businessTaxNumber,
    businessAddress: business.businessAddress,
    businessWebSite: business.businessWebSite,
    city: business.city,
    description: business.description,
  };
}

function profileOf(cloud: Cloud, user: User): JsonRecord {
  return {
    userId: user.userId,
    userName: user.userName,
    roleId: user.roleId,
    roleName: cloud.roles.get(user.roleId)?.roleName ?? '',
    userEmail: user.email,
    userMobileNumber: user.mobileNumber,
    userPhoneCode: user.phoneCode,
    createdDate: utcStamp(user.createdAt),
    modifiedDate: utcStamp(user.modifiedAt),
  };
}

const BUSINESS_TYPES = ['Restaurant or café', 'Kiosk', 'Grocery', 'Bakery', 'Pharmacy', 'Clothing', 'Electronics', 'Other'].map(
  (name, index) => ({ businessTypeId: index + 1, name }),
);

export function accountCalls(cloud: Cloud): Endpoint[] {
  return [
    { method: 'GET', pattern: '/v1/Manage/Profile', run: ({ user }) => success({ user: profileOf(cloud, user) }) },
    {
      method: 'GET',
      pattern: '/v1/Manage/MyPermissions',
      run: ({ user }) => success({ permissions: permissionsOf(cloud, user), roleId: user.roleId }),
    },
    {
      method: 'GET',
      pattern: '/v1/Business/Setting',
      run: ({ business, origin }) => success({ data: settingRows(business, origin) }),
    },
    {
      method: 'GET',
      pattern: '/v1/Business/Detail',
      run: ({ business }) => success({ business: businessDetail(business) }),
    },
    {
      method: 'GET',
      pattern: '/v1/Business/list',
      run: ({ user, business }) => success({ business: businessList(cloud, user, business.businessId) }),
    },
    { method: 'GET', pattern: '/v1/list/Country', open: true, run: () => success({ data: COUNTRIES }) },
    { method: 'GET', pattern: '/v1/list/BusinessType', open: true, run: () => success({ data: BUSINESS_TYPES }) },
  ];
}
