import { booleanAttribute, Component, computed, input, output } from '@angular/core';
import type { InvitationTask } from '#api/care';
import { OpenLevelPipe } from '#components/customer/customerMarks';
import { CustomerRow } from '#components/customer/customerRow';
import { RowButton } from '#components/rowButton';
import { sameCode } from '#services/codeDictionaries';

const colours: Record<string, string> = { 待接待: '#54b83b', 已到店: '#ffa649', 未到店: '#ff5b5b', 已取消: '#a2a9b9' };

/** An invitation in a list. Until the customer has come, it can be cancelled or moved to another day. */
@Component({
  selector: 'invitation-row',
  templateUrl: './invitationRow.html',
  imports: [CustomerRow, OpenLevelPipe, RowButton],
})
export class InvitationRow {
  readonly task = input.required<InvitationTask>();
  /** The result that all invitations of this list have. It replaces the row's own. */
  readonly outcome = input<string>();
  /** The invitation can be viewed, but not changed. */
  readonly fixed = input(false, { transform: booleanAttribute });
  readonly stamped = input(false);

  readonly open = output();
  readonly callOff = output();
  readonly move = output();

  private readonly held = computed(() => this.outcome() ?? this.task().daoDianTag);
  protected readonly colour = computed(() => colours[this.held()]);
  protected readonly changeable = computed(() => !this.fixed() && this.held() === '待接待');
  protected readonly wonBack = computed(() => sameCode(this.task().IS_ZB_CREATE, 1));
}
