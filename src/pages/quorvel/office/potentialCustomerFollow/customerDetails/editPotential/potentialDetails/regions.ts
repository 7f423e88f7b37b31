export interface Region {
  text: string;
  value: string;
  /** The value of the region that this one belongs to. */
  parentVal?: string;
}

const region = (text: string, value: string, parentVal?: string): Region => ({ text, value, parentVal });

/** Provinces, cities and districts. */
export const dependentColumns = [
  [region('江西', '1'), region('福建', '2'), region('广东', '3')],
  [region('赣州', '1-1', '1'), region('九江', '1-2', '1'), region('福州', '2-1', '2'), region('厦门', '2-2', '2'), region('深圳', '3-1', '3')],
  [
    region('安远', '1-1-1', '1-1'), region('兴安', '1-2-1', '1-2'), region('闽侯', '2-1-1', '2-1'), region('集美区', '2-2-1', '2-2'),
    region('福田区', '3-1-1', '3-1'),
  ],
];
