import { Injectable } from '@angular/core';

/** Plays one recording in a layer over all pages. */
@Injectable({ providedIn: 'root' })
export class AudioPlayerService {
  private player?: HTMLAudioElement;

  getAudioPlayer(url: string): void {
    this.destoryAudioPlayer();
    const layer = document.createElement('div');
    layer.id = 'videoMask';
    layer.onclick = event => event.target === layer && this.destoryAudioPlayer();
    const box = document.createElement('div');
    box.id = 'audioBox';
    this.player = new Audio(url);
    this.player.controls = true;
    box.append(this.player);
    layer.append(box);
    document.body.prepend(layer);
  }

  destoryAudioPlayer(): void {
    if (this.player) {
      this.player.pause();
      document.getElementById('videoMask')?.remove();
      this.player = undefined;
    }
  }
}
