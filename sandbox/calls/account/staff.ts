// Roles and employees. An employee is a user: a new one can sign in at once, a blocked one is signed out.

import type { JsonRecord } from '../../../src/rules/values.ts';
import { numberOf } from '../../../src/rules/values.ts';
import { ACCESS_GROUPS } from '../../reference/accessCodes.ts';
import { EmployeeStatus, employeeRow, staffOf } from '../../rows/employeeRow.ts';
import type { Cloud } from '../../state/cloud.ts';
import { OWNER_ROLE_ID, type Role, type User } from '../../state/records.ts';
import { hashPassword } from '../../state/secrets.ts';
import { idOf, textOf } from '../../values.ts';
import type { Call, Endpoint, Reply } from '../endpoint.ts';
import { fieldRefusal, notFound, refuse, success } from '../replies.ts';

const MIN_NEW_PASSWORD = 6; // characters; the first password may be shorter
const idReply = (id: number) => success({ details: { id } });

function roleRow({ roleId, roleName, roleDesc, functionCode, isSystem }: Role): JsonRecord {
  return { roleId, roleName, roleDesc, functionCode, isSystem };
}

export function staffCalls(cloud: Cloud): Endpoint[] {
  const rolesOf = ({ business }: Call) =>
    [...cloud.roles.values()].filter(({ orgKey, isSystem }) => isSystem || orgKey === business.orgKey);
  const ownRole = (call: Call) => rolesOf(call).find(({ roleId, isSystem }) => roleId === idOf(call.body.roleId) && !isSystem);
  const ownUser = ({ business, body }: Call) => staffOf(cloud, business).find(({ userId }) => userId === idOf(body.employeeId));
  const signOut = (user: User) => {
    for (const grant of cloud.grants.values()) if (grant.userId === user.userId) grant.ended ??= 'revoked';
  };

  const employeeRefusal = (call: Call, own: User | undefined): Reply | null => {
    const { body } = call;
    const email = textOf(body.email).toLowerCase();
    if (textOf(body.displayName) === '') return fieldRefusal('displayName', 'Employee name is required');
    if (email === '') return fieldRefusal('email', 'Email is required');
    if (!rolesOf(call).some(({ roleId }) => roleId === idOf(body.roleId))) return fieldRefusal('roleId', 'Role is required');
    const mobile = textOf(body.mobileNumber);
    const others = [...cloud.users.values()].filter((user) => user !== own && !user.removed);
    if (others.some((user) => user.email.toLowerCase() === email)) return fieldRefusal('email', 'This email is already in use');
    return mobile !== '' && others.some((user) => user.mobileNumber === mobile)
      ? fieldRefusal('mobileNumber', 'This mobile number is already in use') // must be unique, because people sign in with it
      : null;
  };
  /** A user who may change staff must not be able to make himself an owner. */
  const ownerRefusal = ({ user }: Call, roleId: number | undefined): Reply | null =>
    roleId === OWNER_ROLE_ID && user.roleId !== OWNER_ROLE_ID ? refuse('Only an owner can do this for an owner.') : null;
  const accessRefusal = (call: Call, own: User | undefined): Reply | null => {
    const { user, body } = call;
    const refused = ownerRefusal(call, own?.roleId) ?? ownerRefusal(call, idOf(body.roleId));
    if (refused) return refused;
    const losesOwn = own === user && (idOf(body.roleId) !== user.roleId || numberOf(body.status) === EmployeeStatus.Blocked);
    return losesOwn ? refuse('You cannot take away your own access.') : null;
  };
  const employeeFields = ({ business, body }: Call) => ({
    userName: textOf(body.displayName),
    email: textOf(body.email),
    mobileNumber: textOf(body.mobileNumber),
    roleId: idOf(body.roleId),
    blocked: numberOf(body.status) === EmployeeStatus.Blocked,
    businessIds: textOf(body.businessIds)
      .split(',')
      .map(idOf)
      .filter((id) => cloud.businesses.get(id)?.orgKey === business.orgKey),
  });

  return [
    {
      method: 'GET',
      pattern: '/V1/Role/list',
      run(call) {
        const role = rolesOf(call).map(roleRow);
        // The roles are also sent as `data`: before a till repeats a create, it looks there whether the role exists already.
        return success({ role, accessCode: ACCESS_GROUPS, data: role });
      },
    },
    {
      method: 'POST',
      pattern: '/V1/Role/Create',
      needs: ['ACCESS_ROLE_CREATE'],
      run({ business, body }) {
        const roleName = textOf(body.name);
        if (roleName === '') return fieldRefusal('name', 'Role name is required');
        const role: Role = {
          roleId: cloud.nextId('role'),
          orgKey: business.orgKey,
          roleName,
          roleDesc: textOf(body.description),
          functionCode: textOf(body.functionCode),
          isSystem: false,
        };
        cloud.roles.set(role.roleId, role);
        return idReply(role.roleId);
      },
    },
    {
      method: 'PUT',
      pattern: '/V1/Role/Update',
      needs: ['ACCESS_ROLE_EDIT'],
      run(call) {
        const role = ownRole(call);
        if (!role) return notFound();
        if (textOf(call.body.name) === '') return fieldRefusal('name', 'Role name is required');
        role.roleName = textOf(call.body.name);
        role.roleDesc = textOf(call.body.description);
        role.functionCode = textOf(call.body.functionCode);
        return idReply(role.roleId);
      },
    },
    {
      method: 'DELETE',
      pattern: '/V1/Role/Delete',
      needs: ['ACCESS_ROLE_DELETE'],
      run(call) {
        const role = ownRole(call);
        if (!role) return notFound();
        const holder = [...cloud.users.values()].find(({ roleId }) => roleId === role.roleId);
        if (holder) return refuse(`This role is still held by ${holder.userName}.`);
        cloud.roles.delete(role.roleId);
        return idReply(role.roleId);
      },
    },
    {
      method: 'GET',
      pattern: '/v3/Employee/list',
      run: ({ business }) => success({ data: staffOf(cloud, business).map((user) => employeeRow(cloud, user)) }),
    },
    {
      method: 'POST',
      pattern: '/v3/Employee/Create',
      needs: ['ACCESS_EMPLOYEE_CREATE'],
      run(call) {
        const refused = employeeRefusal(call, undefined) ?? accessRefusal(call, undefined);
        if (refused) return refused;
        const password = String(call.body.password ?? '');
        if (password.trim() === '') return fieldRefusal('password', 'Password is required');
        const user: User = {
          ...employeeFields(call),
          userId: cloud.nextId('user'),
          removed: false,
          orgKey: call.business.orgKey,
          phoneCode: call.business.settings['GENERAL.COUNTRYPHONECODE'] ?? '',
          passwordHash: hashPassword(password),
          createdAt: call.at,
          modifiedAt: call.at,
        };
        cloud.users.set(user.userId, user);
        return idReply(user.userId);
      },
    },
    {
      method: 'PUT',
      pattern: '/v3/Employee/Update',
      needs: ['ACCESS_EMPLOYEE_EDIT'],
      run(call) {
        const user = ownUser(call);
        if (!user) return notFound();
        const refused = employeeRefusal(call, user) ?? accessRefusal(call, user);
        if (refused) return refused;
        Object.assign(user, employeeFields(call), { modifiedAt: call.at });
        if (user.blocked) signOut(user);
        return idReply(user.userId);
      },
    },
    {
      method: 'PUT',
      pattern: '/v3/Employee/ResetPassword',
      needs: ['ACCESS_EMPLOYEE_EDIT'],
      run(call) {
        const user = ownUser(call);
        if (!user) return notFound();
        const refused = ownerRefusal(call, user.roleId);
        if (refused) return refused;
        const password = String(call.body.newPassword ?? '');
        if (password.length < MIN_NEW_PASSWORD) {
          return fieldRefusal('newPassword', `Password must be at least ${MIN_NEW_PASSWORD} characters`);
        }
        user.passwordHash = hashPassword(password);
        signOut(user);
        return idReply(user.userId);
      },
    },
    {
      method: 'DELETE',
      pattern: '/v3/Employee/Delete',
      needs: ['ACCESS_EMPLOYEE_DELETE'],
      run(call) {
        const user = ownUser(call);
        if (!user) return notFound();
        if (user === call.user) return refuse('You cannot delete yourself.');
        const refused = ownerRefusal(call, user.roleId);
        if (refused) return refused;
        signOut(user);
        user.removed = true;
        return idReply(user.userId);
      },
    },
  ];
}
