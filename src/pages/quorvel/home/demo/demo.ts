import { Component, DestroyRef, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { SalesToolbar } from '#components/salesToolbar';
import { PageStack } from '#services/navigation/pageStack';
import { phoneTests } from './phoneTests';
import { serviceTests } from './serviceTests';
import type { Test } from './test';

/** Tries the phone's services one at a time; only developers get here. */
@Component({
  selector: 'page-demo',
  templateUrl: './demo.html',
  styleUrl: './demo.scss',
  imports: [IonContent, IonHeader, SalesToolbar],
})
export class DemoPage {
  /** Address of a drawn poster, which covers the page while it is set. */
  protected readonly imgData = signal('');
  private readonly ends = new Set<() => void>();
  private readonly stack = inject(PageStack);
  protected readonly tests: Test[] = [
    ...phoneTests(end => this.atLeave(end)),
    ...serviceTests(end => this.atLeave(end), poster => this.imgData.set(poster)),
  ];

  constructor() {
    inject(DestroyRef).onDestroy(() => this.endTests());
  }

  /** Ends what the tests have started, so that it doesn't go on behind other pages. */
  ionViewWillLeave(): void {
    this.stack.handBack({ myNewKey: '下一个页面传回来的数据2' });
    this.endTests();
  }

  protected async itemSelected({ name, run }: Test): Promise<void> {
    try {
      await run();
    } catch (failure) {
      console.warn(name, failure);
    }
  }

  protected closeImg(): void {
    this.imgData.set('');
  }

  protected log(position: number): void {
    console.log('scroll', position);
  }

  /** Registers how to end what a test has started. If the user has left the page meanwhile, it ends at once. */
  private atLeave(end: () => void): void {
    this.stack.onTop ? this.ends.add(end) : end();
  }

  private endTests(): void {
    this.ends.forEach(end => end());
    this.ends.clear();
  }
}
