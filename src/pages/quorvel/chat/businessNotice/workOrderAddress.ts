/** Adds parameters to an address. In a single-page app's address the query stands after the last "#". */
export function workOrderAddress(url: string, handed: Record<string, string | undefined>): string {
  const query = Object.entries(handed).map(([name, value]) => `${name}=${encodeURIComponent(value ?? '')}`);
  const place = url.slice(url.lastIndexOf('#') + 1);
  return url + (place.includes('?') ? '&' : '?') + query.join('&');
}
