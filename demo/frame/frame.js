const screen = document.querySelector('iframe');
const frame = document.querySelector('#phone');
const settings = document.querySelector('#settings');
const phone = () => screen.contentWindow.demoPhone;
const restart = () => screen.contentWindow.location.reload();

const accounts = [
  ['consultant', '林禾', 7001, '销售顾问，四家门店'],
  ['manager', '周岚', 7002, '经理与顾问两种视角、审核'],
  ['director', '何渡', 7003, '只有经理角色'],
  ['frontdesk', '许沅', 7004, '前台接待'],
  ['host', '孟舟', 7005, '接待兼销售'],
  ['delivery', '高屿', 7006, '交车任务'],
  ['insurer', '乔黎', 7007, '保险出单'],
  ['insurehead', '方棣', 7008, '保险主管'],
  ['leads', '叶汀', 7009, '线索认领与清洗'],
  ['testdrive', '江苇', 7010, '试驾安排'],
  ['newcomer', '柏苒', 7011, '新员工：先做身份认证'],
  ['facecheck', '秦莳', 7012, '进入时比对人脸'],
  ['limited', '罗溪', 7013, '权限受限'],
];

/** Only this computer knows the accounts' own addresses. */
const isHere = location.hostname.endsWith('localhost');
document.querySelector('#both').hidden = !isHere;

const rows = accounts.map(([account, name, unionId, use]) => {
  const row = document.querySelector('#accounts tbody').insertRow();
  const button = document.createElement('button');
  button.textContent = account;
  button.onclick = async () => {
    await phone().set({ number: `1380000${unionId}` });
    localStorage.removeItem('access_token'); // signs out, so that the app starts with its sign-in page
    restart();
  };
  row.insertCell().append(button);
  [name, `1380000${unionId}`, use].forEach(text => row.insertCell().append(text));
  if (isHere) {
    const link = Object.assign(document.createElement('a'), { textContent: '另开', href: `//${account}.localhost:${location.port}`, target: '_blank' });
    row.insertCell().append(link);
  }
  row.dataset.number = `1380000${unionId}`;
  return row;
});

/** The phone sends this event when something about it has changed. */
addEventListener('demophone', () => {
  const { settings: now, statusBar, quickActions } = phone();
  for (const field of settings.elements) {
    field.value = now[field.name] === false ? '' : now[field.name];
  }
  rows.forEach(row => row.classList.toggle('chosen', row.dataset.number === now.number));
  frame.classList.toggle('ios', now.kind === 'ios');
  frame.classList.toggle('tablet', now.model.startsWith('iPad'));
  document.querySelector('#signal').textContent = now.network ? 'Wi-Fi' : '无网络';
  const status = document.querySelector('#status');
  status.style.background = statusBar.background ?? '';
  status.style.color = statusBar.content === 'dark' ? '#000' : '#fff';

  const actions = document.querySelector('#actions');
  actions.hidden = !quickActions.length;
  actions.replaceChildren(actions.firstChild, ...quickActions.map(({ type, title }) => {
    const button = document.createElement('button');
    button.textContent = title;
    button.onclick = () => phone().press(type);
    return button;
  }));
});

settings.onchange = async ({ target: { name, value } }) => {
  const change = { [name]: name === 'network' || name === 'partnerApps' ? !!value : value };
  if (name === 'model') {
    change.kind = value.startsWith('i') ? 'ios' : 'android';
  }
  await phone().set(change);
  if (['model', 'date', 'version'].includes(name)) {
    restart();
  }
};

document.querySelector('#feedback-day').onclick = async () => {
  const day = new Date();
  day.setDate(1);
  day.setDate(8 + ((9 - day.getDay()) % 7));
  await phone().set({ date: day.toLocaleDateString('sv') });
  restart();
};

document.querySelector('#restart').onclick = restart;
document.querySelector('#back').onclick = () => phone().back();

document.querySelector('#notice').onsubmit = event => {
  event.preventDefault();
  phone().notify({ text: '您有一位客户需要跟进', ...Object.fromEntries(new FormData(event.target)) });
};

document.querySelector('#events').onclick = ({ target: { dataset } }) => {
  if (dataset.notice) {
    phone().notify({ text: dataset.notice });
  } else if (dataset.message) {
    phone().message(dataset.message);
  }
};

const list = document.querySelector('#steps');

/** Lists the steps that customers, the maker and others can take now. Under the mouse no row moves: new ones come last. */
async function showSteps(anew = false) {
  const steps = await fetch('/demo/event').then(answer => answer.json()).catch(() => []);
  const rows = steps.map(({ name, label, id, text, values }) => {
    const row = document.createElement('li');
    row.append(`${label}：${text} `, ...Object.entries(values ?? { '': '完成' }).map(([value, title]) => {
      const button = document.createElement('button');
      button.textContent = title;
      button.onclick = async () => {
        await fetch('/demo/event', { method: 'POST', body: JSON.stringify({ name, id, value }) });
        await showSteps(true);
      };
      return button;
    }));
    return row;
  });
  if (anew || !list.matches(':hover')) {
    list.replaceChildren(...rows);
  } else {
    const shown = [...list.children].map(row => row.textContent);
    list.append(...rows.filter(row => !shown.includes(row.textContent)));
  }
}
setInterval(() => document.hidden || showSteps(), 3000);
void showSteps();

const clock = document.querySelector('time');
const tick = () => (clock.textContent = new Date().toTimeString().slice(0, 5));
setInterval(tick, 1000);
tick();

const page = new URL(new URLSearchParams(location.search).get('page') ?? '/', location.origin);
page.searchParams.set('phone', '');
screen.src = page.origin === location.origin ? page.href : '/?phone';
