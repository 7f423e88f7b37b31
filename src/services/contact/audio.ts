import { Injectable } from '@angular/core';
import { el, openLayer } from '#platform/layers';

const style = `
  #videoMask { height: 100%; background: rgb(0 0 0 / 60%); }
  #audioBox { position: absolute; top: 88%; left: 3%; width: 94%; height: 66px; }
  audio { width: 100%; }
`;

/** Plays a recording in a layer above all pages. A tap beside the player, or the back button, closes it. */
@Injectable({ providedIn: 'root' })
export class AudioPlayerService {
  private close?: () => void;

  getAudioPlayer(url: string): void {
    this.destoryAudioPlayer();
    const player = el('audio', { src: url, controls: true, autofocus: true });
    const box = el('div', { id: 'audioBox' }, player);
    const mask = el('div', { id: 'videoMask', onclick: event => event.target === mask && close() }, box);
    const close = openLayer('播放录音', style, [mask], () => player.pause());
    this.close = close;
  }

  destoryAudioPlayer(): void {
    this.close?.();
  }
}
