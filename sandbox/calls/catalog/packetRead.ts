// The front of a packet, read from a photo for a new product.

import type { Cloud } from '../../state/cloud.ts';
import { beginReading, lookAtReading } from '../../state/readings.ts';
import type { Endpoint } from '../endpoint.ts';
import { refuse, success } from '../replies.ts';

const PACKET = Object.freeze({
  name: 'Nilgiri tea',
  sizeText: '250 g',
  price: '185.00',
  currencyCode: 'INR',
  currencyMismatch: false,
  barcode: '8906001234562',
  categoryId: null,
  categoryName: 'Staples',
});
const CREATE = ['ACCESS_PRODUCT_CREATE'] as const;

export function packetReadCalls({ readings, nextUuid }: Cloud): Endpoint[] {
  return [
    {
      method: 'POST',
      pattern: '/v3/Menu/PacketRead',
      needs: CREATE,
      run({ file }) {
        if (!file || file.bytes.length === 0) return refuse('The photo is missing.', { reason: 'unreadable' });
        if (!/^image\//.test(file.type)) return refuse('This is no photo.', { reason: 'wrongType' });
        const result = readings.given.get('packet') ?? PACKET;
        return success({ data: readings.looks === 0 ? { result } : beginReading(readings, nextUuid(), result) });
      },
    },
    {
      method: 'GET',
      pattern: '/v3/Menu/PacketRead/:id',
      needs: CREATE,
      run({ params }) {
        const job = lookAtReading(readings, params.id ?? '');
        return job ? success({ data: job }) : refuse('This job is gone.', { reason: 'lost' });
      },
    },
  ];
}
