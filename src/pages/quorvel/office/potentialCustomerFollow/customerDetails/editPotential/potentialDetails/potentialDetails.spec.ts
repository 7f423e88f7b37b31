import { TestBed } from '@angular/core/testing';
import { PageStack } from '#services/navigation/pageStack';
import { PotentialDetails } from './potentialDetails';

it('leaves the opener with what the form shows, and untouched after a mere look', () => {
  const opener: { potentialDetailsData?: object } = {};
  const stack = { params: { id: 7, potentialDetailsData: { postName: '教师' } }, handBack: (result: object) => Object.assign(opener, result) };
  TestBed.configureTestingModule({ providers: [{ provide: PageStack, useValue: stack }] });
  const page = TestBed.runInInjectionContext(() => new PotentialDetails());
  page.ionViewWillLeave();
  expect(opener).toEqual({});
  for (const postName of ['厨师', '教师', '教师', '']) {
    page['change']({ postName });
    page.ionViewWillLeave(); // another page may cover this one in between
    expect(opener.potentialDetailsData).toMatchObject({ postName });
  }
});
