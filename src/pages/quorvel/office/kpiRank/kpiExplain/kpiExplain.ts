import { Component } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { SalesToolbar } from '#components/salesToolbar';

const DEFINITIONS = [
  ['新增潜客成交率', '评价对客户资源整体转化能力。计算分母为30天内新增潜客，分子为这些客户中的成交数。'],
  ['新增到店成交率', '评价对到店客户的成交能力。计算分母为近30天内首次到店潜客，分子为这些客户中的成交数。'],
  ['新增线索到店率', '评价对未到店客户的邀约能力。计算分母为近30天内新增未到店(线上)潜客，分子为这些客户中的首次到店数。'],
  ['新增线索有效率', '评价线索质量和线索处理质量。计算分母为近30天内新增线索，分子为这些线索中的有效线索数。'],
  ['自然到店留档率', '评价接待质量和留资能力。计算分母为近30天内首次自然到店客流，分子为这些客流中的留档数。'],
  ['首客试驾率', '评价对到店客户试驾服务能力。计算分母为近30天首次到店潜客，分子为这些潜客中的试驾客户数。'],
];

/** What the rankings measure. */
@Component({
  selector: 'page-kpi-explain',
  template: `
    <ion-header><sales-toolbar title="指标说明" backButton="true" /></ion-header>
    <ion-content>
      <p class="text">为了帮助门店管理者了解员工的业务能力，桐桐助手提供了KPI排行。如果您想知道这些指标是如何计算的，请阅读以下说明。</p>
      <ul>
        @for (entry of definitions; track entry[0]) {
          <li><h2>{{ entry[0] }}</h2>{{ entry[1] }}</li>
        }
      </ul>
      <p class="text">以上指标反映统计周期内新增客户的转化或服务效率。例如：某顾问近30天内新增潜客50个，期间成交15个客户，其中10个属于这50个新增潜客，则其新增潜客成交率为10/50=20%。</p>
    </ion-content>
  `,
  styles: `
    ion-content { --background: var(--card); }
    .text { margin: var(--gap-large) var(--gap); text-indent: 2em; }
    ul { margin: 0; padding: 0 var(--gap) 0 2.4rem; }
    li { margin-bottom: var(--gap); }
    h2 { margin: 0; font-size: var(--size-large); font-weight: 600; }
  `,
  imports: [IonContent, IonHeader, SalesToolbar],
})
export class KpiExplainPage {
  protected readonly definitions = DEFINITIONS;
}
