import { birthdayFromIdNumber, isMobileNumber, isValidIdNumber } from './checks';

describe('an ID-card number', () => {
  it.each([
    ['110101199003070011', true],
    ['110101199003070012', false],
    ['11010119900307109X', true],
    ['11010119900307109x', false],
    ['110101850102001', true],
    ['160101850102001', false],
    ['900101850102001', false],
    ['110101990229001', false],
    ['110101180001010011', false],
    ['', false],
  ])('%s is valid: %s', (number, valid) => {
    expect(isValidIdNumber(number)).toBe(valid);
  });

  it('must fit the birthday and the sex code that are given', () => {
    const number = '110101199003070011';
    expect(isValidIdNumber(number, '1990-03-07', 1)).toBe(true);
    expect(isValidIdNumber(number, '', '')).toBe(true);
    expect(isValidIdNumber(number, '1990-03-08')).toBe(false);
    expect(isValidIdNumber(number, null, '10021002')).toBe(false);
  });

  it('holds the birthday', () => {
    expect(['110101850102001', '110101199003070011', '1101', undefined].map(birthdayFromIdNumber))
      .toEqual(['1985-01-02', '1990-03-07', '', '']);
  });
});

it('knows a mobile number', () => {
  expect(isMobileNumber('13800000000')).toBe(true);
  expect(['23800000000', '1380000000', '1380000000a', undefined].some(isMobileNumber)).toBe(false);
});
