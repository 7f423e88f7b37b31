// In a wide window the app is shown inside a phone; on a phone, in a narrow window and in the frame itself it runs as it is.
if (top === self && innerWidth >= 768 && matchMedia('(pointer: fine)').matches && !new URLSearchParams(location.search).has('phone')) {
  location.replace(`/frame/?page=${encodeURIComponent(location.pathname + location.search + location.hash)}`);
}
