import { Component, ElementRef, inject, viewChild } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import SignaturePad from 'signature_pad';
import { SalesToolbar } from '#components/salesToolbar';
import { PageStack } from '#services/navigation/pageStack';

/** Lets somebody sign with a finger, and hands back the picture as `signatureImage`. */
@Component({
  selector: 'page-signature',
  templateUrl: './signature.html',
  styleUrl: './signature.scss',
  imports: [IonContent, IonHeader, SalesToolbar],
})
export class SignaturePage {
  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('pad');
  private readonly stack = inject(PageStack);
  private pad?: SignaturePad;

  constructor() {
    this.stack.handBack({ signatureImage: undefined });
  }

  ionViewDidEnter(): void {
    if (!this.pad) {
      const canvas = this.canvas().nativeElement;
      Object.assign(canvas, { width: canvas.clientWidth, height: canvas.clientHeight });
      this.pad = new SignaturePad(canvas, { minWidth: 2 });
    }
  }

  protected drawClear(): void {
    this.pad?.clear();
  }

  protected drawComplete(): void {
    this.stack.handBack({ signatureImage: this.pad?.toDataURL() });
    void this.stack.back();
  }
}
