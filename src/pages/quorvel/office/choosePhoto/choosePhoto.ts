import { Component } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';

/** A sample of a page for choosing a visitor's pictures. */
@Component({ selector: 'page-choose-photo', templateUrl: './choosePhoto.html', styleUrl: './choosePhoto.scss', imports: [IonContent, IonHeader] })
export class ChoosePhotoPage {
  private readonly ckecked1 = false;
  private readonly ckecked2 = true;
  private readonly ckecked3 = false;
  private readonly ckecked4 = true;
  private readonly ckecked5 = true;
  private readonly ckecked6 = false;

  protected readonly days = [
    {
      date: '2020-03-19',
      rows: [
        photos([1, 2], this.ckecked1, this.ckecked2),
        photos([1, 2, 1, 1, 1, 1], this.ckecked3, this.ckecked4, this.ckecked5, this.ckecked5, this.ckecked5, this.ckecked5),
        photos([1], this.ckecked6),
      ],
    },
    { date: '2020-03-18', rows: [photos([1, 2]), photos([1, 2, 1]), photos([1]), photos([1, 2]), photos([1])] },
  ];
}

const photos = (pictures: number[], ...ticked: boolean[]) => pictures.map((picture, place) => ({ picture, ticked: ticked[place] }));
