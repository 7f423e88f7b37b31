import { spawn } from 'node:child_process';
import { browserInstallation, findBrowser } from './browser.ts';

process.chdir(`${import.meta.dirname}/..`);

/** Runs a command and prints how long it took. The output shows only if it fails. */
function step(name: string, command: string): Promise<boolean> {
  const start = Date.now();
  const run = spawn(command, { shell: true, stdio: ['ignore', 'pipe', 'pipe'] });
  let output = '';
  run.stdout.on('data', text => (output += text));
  run.stderr.on('data', text => (output += text));
  return new Promise(done => run.on('close', code => {
    const seconds = `${((Date.now() - start) / 1000).toFixed(0)} s`;
    console.log(code === 0 ? `✓ ${name} (${seconds})` : `✗ ${name} (${seconds}): ${command}\n${output}`);
    done(code === 0);
  }));
}

const checks = [
  step('types', 'npx tsc -p tsconfig.spec.json --noEmit && npx tsc -p tsconfig.node.json'),
  step('lint', 'npx eslint'),
  step('unit tests', 'npx ng test --watch=false'),
  step('build', 'npx ng build'),
  step('pictures', 'node tools/pictures.ts --check'),
  step('phones', 'node tools/phones.ts --check'),
];
if (!findBrowser()) {
  checks.push(step('browser', browserInstallation()));
}
if ((await Promise.all(checks)).includes(false)) {
  process.exit(1);
}
const tests = spawn('npx playwright test --reporter=dot', { shell: true, stdio: 'inherit' });
tests.on('close', code => process.exit(code ?? 1));
