import { Directive, ElementRef, inject, input, OnInit } from '@angular/core';

const ONE_LINE = '2.88rem';

/** Lets a text box grow with its text. The value of the attribute is the smallest height. */
@Directive({ selector: 'textarea[auto-height]', host: { '(input)': 'fit()' } })
export class AutoHeight implements OnInit {
  readonly height = input('', { alias: 'auto-height' });
  private readonly box = inject<ElementRef<HTMLTextAreaElement>>(ElementRef).nativeElement;

  ngOnInit(): void {
    this.box.style.height = this.height() || ONE_LINE;
  }

  /** Call this after the page itself has changed the text. */
  fit(): void {
    const { box } = this;
    if (box.value.length <= 15) {
      box.style.height = ONE_LINE;
    } else if (box.scrollHeight > 54) {
      box.style.height = 'auto';
      box.scrollTop = 0;
      box.style.height = `${box.scrollHeight}px`;
    }
  }
}
