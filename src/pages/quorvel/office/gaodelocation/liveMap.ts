import { Component, DestroyRef, effect, ElementRef, inject, input, signal, ViewEncapsulation } from '@angular/core';
import type { Map as LeafletMap, Marker } from 'leaflet';
import type { LocationFix } from '#platform/phone';
import { appConfig } from '#settings/config';

/** A map around the start, with a marker at the latest position. */
@Component({ selector: 'live-map', template: '', styleUrl: './liveMap.scss', encapsulation: ViewEncapsulation.None })
export class LiveMap {
  readonly start = input.required<LocationFix>();
  readonly position = input<LocationFix>();

  private readonly marker = signal<Marker | undefined>(undefined);
  private map?: LeafletMap;

  constructor() {
    const place = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const life = inject(DestroyRef);
    const size = new ResizeObserver(() => this.map?.invalidateSize());
    life.onDestroy(() => {
      size.disconnect();
      this.map?.remove();
    });
    effect(async () => {
      const { latitude, longitude } = this.start();
      const { icon, map, marker, tileLayer } = await import('./mapLibrary');
      if (life.destroyed || this.map) {
        return;
      }
      this.map = map(place, { zoomControl: false, attributionControl: false }).setView([latitude, longitude], 16);
      tileLayer(appConfig.mapTiles, { maxZoom: 18 }).addTo(this.map);
      const picture = icon({ iconUrl: 'assets/sales-icon/car_right.png', iconSize: [36, 36] });
      this.marker.set(marker([latitude, longitude], { icon: picture, title: '我的位置' }).addTo(this.map));
      size.observe(place);
    });
    effect(() => {
      const { latitude, longitude } = this.position() ?? this.start();
      this.marker()?.setLatLng([latitude, longitude]);
    });
  }
}
