import { TestBed } from '@angular/core/testing';
import { Dialogs } from '#components/dialogBox';
import { LoadingService } from '#services/dialogs/loading';
import { PageStack } from '#services/navigation/pageStack';
import { ClueAddressList } from './clueAddressList';

afterEach(() => {
  vi.unstubAllGlobals();
  localStorage.clear();
});

it.each([
  ['the user\'s own stores', {}, 'employeesNew'],
  ['a region\'s stores', { city: '910100' }, 'getStoreInformation'],
  ['the employees of a region\'s store', { city: '910100' }, 'employeesNew'],
])('%s don\'t pass for empty when they are refused, and can be asked for again', async (_, params, refused) => {
  let refuses = true;
  vi.stubGlobal('fetch', async (address: string) => {
    const store = { dealerCode: 'S02', dealerShortname: '云汀店', info: [{ unionId: 7001, userName: '林禾' }] };
    return new Response(JSON.stringify(refuses && address.includes(refused) ? { code: 409, msg: '名单正在更新' } : { code: 200, data: [store] }));
  });
  localStorage.setItem('storeSelectInfo', '{"code":"S01"}');
  TestBed.configureTestingModule({
    providers: [
      { provide: PageStack, useValue: { params } },
      { provide: LoadingService, useValue: {} },
      { provide: Dialogs, useValue: {} },
    ],
  });
  const fixture = TestBed.createComponent(ClueAddressList);
  const shown = async () => {
    await new Promise(resolve => setTimeout(resolve, 20));
    await fixture.whenStable();
    return fixture.nativeElement.textContent as string;
  };
  expect(await shown()).toContain('加载失败');
  expect(await shown()).not.toContain('无数据');
  refuses = false;
  fixture.nativeElement.querySelector('load-state button').click();
  expect(await shown()).toContain('林禾');
  expect(await shown()).not.toContain('加载失败');
});
