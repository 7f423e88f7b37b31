import { TestBed } from '@angular/core/testing';
import { Insight } from '../insight';
import { CustomerFigures } from './customerFigures';

afterEach(() => {
  vi.unstubAllGlobals();
  localStorage.clear();
});

it('loads its figures at once, and a distribution where its tab is tapped', async () => {
  localStorage.setItem('storeSelectInfo', '{"code":"S01"}');
  vi.stubGlobal('IntersectionObserver', class { observe() {} disconnect() {} });
  vi.stubGlobal('ResizeObserver', class { observe() {} disconnect() {} });
  const asked: string[] = [];
  vi.stubGlobal('fetch', async (address: string, { body }: { body: string }) => {
    const name = address.split('/').at(-1)!;
    asked.push(name === 'getCustomerDistribution' ? `${name} ${JSON.parse(body).dtype}` : name);
    return new Response(JSON.stringify({ code: 200, data: name === 'getCustomerTrend' ? { cnt: 12, D015: 7 } : [] }));
  });
  TestBed.configureTestingModule({ providers: [Insight] });
  const fixture = TestBed.createComponent(CustomerFigures);
  const page = fixture.nativeElement as HTMLElement;
  await vi.waitFor(async () => {
    await fixture.whenStable();
    expect(page.querySelector('.all b')!.textContent).toBe('12 人');
  });
  expect([...page.querySelectorAll('section:first-child .boxes b')].map(({ textContent }) => textContent)).toEqual(['7', '0', '0', '0']);

  const consultants = [...page.querySelectorAll('button')].find(({ textContent }) => textContent === '顾问')!;
  consultants.click();
  await fixture.whenStable();
  consultants.click();
  expect(asked).toEqual(['getCustomerTrendSnapshot', 'getCustomerTrend', 'getCustomerDistribution 1', 'getCustomerDistribution 5']);
});
