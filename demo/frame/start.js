// On a computer, in a wide window, this replaces the app by a page with a phone around it. Inside that phone the app runs normally.
if (top === self && innerWidth >= 768 && matchMedia('(pointer: fine)').matches && !new URLSearchParams(location.search).has('phone')) {
  location.replace(`/frame/?page=${encodeURIComponent(location.pathname + location.search + location.hash)}`);
}

// At an account's own address the phone has its number from the start.
const number = JSON.parse(document.currentScript.dataset.numbers)[location.hostname.split('.')[0]];
if (number) {
  localStorage.demoPhone ??= JSON.stringify({ number });
}
