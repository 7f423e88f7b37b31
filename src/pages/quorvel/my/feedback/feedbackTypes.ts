/** The kinds of feedback, in the order of the form. */
export const feedbackTypes = [
  { id: '优化建议', value: '优化建议', colour: 'var(--accent)' },
  { id: '功能异常', value: '功能异常', colour: 'var(--bad)' },
  { id: '操作咨询', value: '操作咨询', colour: 'var(--good)' },
  { id: '其他', value: '其他', colour: 'var(--text-soft)' },
];
