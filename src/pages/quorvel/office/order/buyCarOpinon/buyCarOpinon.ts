import { Component, computed, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { type PurchaseReview, showBuyCarComment } from '#api/delivery';
import { firstLoad, LoadState } from '#components/loadState';
import { SalesToolbar } from '#components/salesToolbar';
import { StarRating } from '#components/starRating';
import { phone } from '#platform/phone';
import { pageParams } from '#services/navigation/pageStack';
import { picturesOf, starsOf, verdictOf } from './review';

/** A customer's review of buying a car. */
@Component({
  selector: 'page-buy-car-opinon',
  templateUrl: './buyCarOpinon.html',
  styleUrl: './buyCarOpinon.scss',
  imports: [IonContent, IonHeader, LoadState, SalesToolbar, StarRating],
})
export class BuyCarOpinonPage {
  readonly params = pageParams<{ vin?: string }>();
  protected readonly review = signal<PurchaseReview | null>(null);
  protected readonly lines = computed(() => this.review()?.details?.text?.split('\n') ?? []);
  protected readonly pictures = computed(() => picturesOf(this.review() ?? { channel: '' }));
  protected readonly verdict = computed(() => verdictOf(this.review()?.details?.score));
  protected readonly starsOf = starsOf;

  protected readonly loading = firstLoad(async refuse => {
    const answer = await showBuyCarComment(this.params.vin);
    this.review.set(answer.data || null);
    return !refuse(answer, 'error');
  });

  protected seePictures(place: number): void {
    phone.camera.view(this.pictures(), place);
  }
}
