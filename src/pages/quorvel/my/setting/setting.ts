import { Component, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { ChoiceChips } from '#components/choiceChips';
import { FloatButtonState } from '#components/floatButton';
import { SalesToolbar } from '#components/salesToolbar';
import { TwoWay } from '#components/twoWay';
import { phone } from '#platform/phone';
import { AppEvents } from '#services/events';
import { FontSizeService } from '#services/fontSize';

/** The settings of this phone, which outlast the session. */
@Component({
  selector: 'page-setting',
  templateUrl: './setting.html',
  styleUrls: ['../rows.scss', './setting.scss'],
  imports: [ChoiceChips, IonContent, IonHeader, SalesToolbar, TwoWay],
})
export class SettingPage {
  protected readonly isIos = phone.kind === 'ios';
  protected readonly soundFlag = signal(localStorage.getItem('soundFlag') === 'open');
  protected readonly floatBtnFlag = signal(localStorage.getItem('floatBtnFlag') === 'open');
  protected readonly fontSizeGroup = [{ id: '12.5', value: '小' }, { id: '14', value: '中' }, { id: '16', value: '大' }];
  protected readonly fontSizeValue = signal(localStorage.getItem('fontSize') || '12.5');

  private readonly events = inject(AppEvents);
  private readonly floatButton = inject(FloatButtonState);
  private readonly fontSize = inject(FontSizeService);

  constructor() {
    this.events.on('hideSettingFloatButton', () => this.keepFloatButton(false));
  }

  protected toggleSwitch(): void {
    this.soundFlag.update(on => !on);
    localStorage.setItem('soundFlag', this.soundFlag() ? 'open' : 'close');
  }

  protected toggleFloatBtn(): void {
    const on = !this.floatBtnFlag();
    this.keepFloatButton(on);
    this.floatButton.show.set(on);
    this.events.publish(on ? 'showTabFloatButton' : 'hideTabFloatButton');
  }

  protected changeSize(size: string): void {
    this.fontSizeValue.set(size);
    this.fontSize.resize(Number(size));
  }

  private keepFloatButton(on: boolean): void {
    this.floatBtnFlag.set(on);
    localStorage.setItem('floatBtnFlag', on ? 'open' : 'close');
  }
}
