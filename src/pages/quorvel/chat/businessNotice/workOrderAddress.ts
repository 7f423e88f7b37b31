/** Adds to the query of an address; that of a page within a page stands after the last "#". */
export function workOrderAddress(url: string, handed: Record<string, string | undefined>): string {
  const query = Object.entries(handed).map(([name, value]) => `${name}=${encodeURIComponent(value ?? '')}`);
  const place = url.slice(url.lastIndexOf('#') + 1);
  return url + (place.includes('?') ? '&' : '?') + query.join('&');
}
