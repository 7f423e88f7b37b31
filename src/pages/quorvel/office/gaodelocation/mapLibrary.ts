// Loaded with the first map.
export { icon, map, marker, tileLayer } from 'leaflet';
