/**
 * The banner at the top of the screen, above all pages, for messages that no page is in charge of.
 * There is one for the whole app: a message that comes while it is shown is dropped, as is one without a text.
 */
export function fakeToast(message: string | null | undefined, duration: number): void {
  if (!message || document.getElementById('alertMask')) {
    return;
  }
  const banner = document.createElement('div');
  banner.id = 'alertMask';
  banner.setAttribute('role', 'alert');
  const icon = document.createElement('img');
  icon.src = 'assets/sales-icon/warn-icon1.png';
  icon.alt = '';
  banner.append(icon, message);
  document.body.prepend(banner);
  setTimeout(() => banner.classList.add('leaving'), duration + 300);
  setTimeout(() => banner.remove(), duration + 600);
}
