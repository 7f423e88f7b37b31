import { TestBed } from '@angular/core/testing';
import { LoadingService } from '#services/dialogs/loading';
import { PageStack } from '#services/navigation/pageStack';
import { pickedVehicle } from './pickedVehicle';

beforeEach(() => localStorage.setItem('storeSelectInfo', '{"code":"S01"}'));
afterEach(() => {
  vi.unstubAllGlobals();
  localStorage.clear();
});

it('looks a vehicle up behind the indicator, and drops its data once another is picked, or the page is covered', async () => {
  const answers: Record<string, (body: object) => void> = {};
  vi.stubGlobal('fetch', async (address: string) => {
    const vin = new URL(address, 'http://localhost').searchParams.get('vin')!;
    return new Response(JSON.stringify(await new Promise(resolve => (answers[vin] = resolve))));
  });
  const stack = { params: {} as Record<string, unknown>, onTop: true };
  const during = vi.fn((work: Promise<unknown>) => work);
  TestBed.configureTestingModule({
    providers: [{ provide: PageStack, useValue: stack }, { provide: LoadingService, useValue: { during } }],
  });
  const lookUp = TestBed.runInInjectionContext(pickedVehicle);
  const pick = (vin: string) => {
    stack.params['checkedVin'] = { vin };
    return lookUp();
  };
  const answer = async (vin: string, body: object) => {
    await vi.waitFor(() => expect(answers[vin]).toBeDefined());
    answers[vin](body);
  };

  expect(await lookUp()).toBeUndefined();
  const [first, second] = [pick('A'), pick('B')];
  await answer('B', { code: 200, data: { engineNumber: 'of B' } });
  await answer('A', { code: 200, data: { engineNumber: 'of A' } });
  expect(await first).toBeUndefined();
  expect(await second).toEqual({ vin: 'B', engineNumber: 'of B' });
  expect(during).toHaveBeenCalledTimes(2);

  const late = pick('C');
  stack.onTop = false;
  await answer('C', { code: 200, data: {} });
  expect(await late).toBeUndefined();
});
