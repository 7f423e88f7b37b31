import type { AllocationOrder } from '#api/allocation';
import { type Code, labelOf, options } from '#services/codeDictionaries';

const FOR_FLEETS = '集团车代收调车';

const types = options<Code>([30151001, '经销商调车'], [30151002, '厂家调车']);

/** The third type has the same code as the second, so such an order later shows the second one. */
export const allocationTypeList = [...types, ...options<Code>([30151002, FOR_FLEETS])];

export const allocationTypeLabel = ({ allocation_type }: AllocationOrder) => labelOf(types, allocation_type) ?? FOR_FLEETS;
