import { type ClueForm, isComplete, outsideClueOf, storeClueOf } from './clueForm';

const common = { uname: '许诺', phone: '13800009999', intentionModelVal: '岚风 舒适型', intentionModel: 'M1' };

it.each<['store' | 'outside', ClueForm]>([
  ['store', { ...common, gender: '10021002', intentionLevel: '15191001', customerSource: '车展' }],
  ['outside', { ...common, province: '东屿省' }],
])('a lead of the kind "%s" needs its own fields', (kind, form) => {
  expect(isComplete(form, kind)).toBe(true);
  for (const field of Object.keys(form).filter(name => name !== 'intentionModel')) {
    expect(isComplete({ ...form, [field]: '' }, kind), `without ${field}`).toBe(false);
  }
});

it('what was never set is left out, what was emptied goes as an empty text', () => {
  const sent = JSON.parse(JSON.stringify(storeClueOf({ ...common, wx: '' })));
  expect(sent).toMatchObject({ openId: '', customerName: '许诺', threeLevelLable: '', intentModelId: 'M1' });
  expect(sent).not.toHaveProperty('gender');
  expect(sent).not.toHaveProperty('remark');
  expect(outsideClueOf({ ...common, province: '东屿省', city: '云汀市', county: '' }))
    .toMatchObject({ threeLevelLable: '异地分享', intentionCity: '云汀市', county: '' });
});
