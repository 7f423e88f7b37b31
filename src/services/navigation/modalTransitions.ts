import { createAnimation } from '@ionic/core/components';
import type { AnimationBuilder } from '@ionic/core';

/** From which edge a modal page slides in, and which part of the screen it leaves free. */
const TRANSITIONS = {
  'modal-from-right': { outside: 'translateX(100%)', size: { width: '85%' } },
  'modal-from-bottom': { outside: 'translateY(100%)', size: { height: '93%' } },
  'modal-from-bottom1': { outside: 'translateY(100%)', size: { height: '50%' } },
  'modal-from-bottom2': { outside: 'translateY(100%)', size: { height: '26%' } },
};

export type ModalTransition = keyof typeof TRANSITIONS;

function builder(transition: ModalTransition, entering: boolean): AnimationBuilder {
  const { outside, size } = TRANSITIONS[transition];
  return (modal: HTMLElement) => {
    const part = (selector: string) => modal.shadowRoot?.querySelector<HTMLElement>(selector) ?? modal;
    part('ion-backdrop').style.opacity = entering ? '0.5' : '0';
    part('.modal-shadow').style.display = 'none'; // it would catch the taps beside the page, which the backdrop needs
    const wrapper = part('.modal-wrapper');
    Object.assign(wrapper.style, { position: 'absolute', right: '0', bottom: '0', width: '100%', height: '100%', opacity: '1', ...size });
    const inPlace = 'translate(0, 0)';
    return createAnimation()
      .addElement(wrapper)
      .duration(300)
      .easing('cubic-bezier(.25, .1, .25, 1)')
      .fromTo('transform', entering ? outside : inPlace, entering ? inPlace : outside);
  };
}

/** The modal transitions under their names, such as "modal-from-right-enter". */
export const modalTransitions = Object.fromEntries(
  (Object.keys(TRANSITIONS) as ModalTransition[]).flatMap(name => [
    [`${name}-enter`, builder(name, true)],
    [`${name}-leave`, builder(name, false)],
  ]),
) as Record<`${ModalTransition}-${'enter' | 'leave'}`, AnimationBuilder>;
