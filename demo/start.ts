import { execSync } from 'node:child_process';
import { globSync, statSync } from 'node:fs';
import { parseArgs } from 'node:util';
import { accounts } from './seed/people.ts';
import { startServer, type ServerOptions } from './server.ts';

process.chdir(`${import.meta.dirname}/..`);

function fail(reason: string): never {
  console.error(reason);
  process.exit(1);
}

function optionsOf(): Required<Pick<ServerOptions, 'mode' | 'port'>> {
  try {
    const { mode, port } = parseArgs({ options: { mode: { type: 'string', default: 'uat' }, port: { type: 'string', default: '8100' } } }).values;
    if (mode !== 'uat' && mode !== 'prod' && mode !== 'sit') {
      return fail('--mode takes uat, prod or sit.');
    }
    return /^\d+$/.test(port) && Number(port) < 65_536 ? { mode, port: Number(port) } : fail('--port takes a number up to 65535.');
  } catch {
    return fail('npm start takes two options: npm start -- --mode prod --port 8200');
  }
}

const options = optionsOf();
const changed = (file: string) => statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0;
const built = changed('dist/index.html');
if (globSync(['src/**/*', '*.json']).some(file => changed(file) > built)) {
  try {
    execSync('npx ng build', { stdio: 'inherit' });
  } catch {
    fail('The app could not be built, for the reason above.');
  }
}

const { url, networkUrl } = await startServer(options).catch((error: NodeJS.ErrnoException) =>
  fail(error.code === 'EADDRINUSE' ? `Port ${options.port} is taken; try: npm start -- --port ${options.port + 1}` : error.message));

const addressOf = (account: string) => url.replace('localhost', `${account}.localhost`);
const isProd = options.mode === 'prod';
const signIn = isProd ? `Sign in with the phone number of an account and an SMS code. Or press "VEXA" at the foot of the sign-in page for a second:
then it takes accounts and passwords, too.` : 'Sign in as consultant, manager or frontdesk.';

console.log(`
The app runs at ${url}${networkUrl ? `, on a phone in the same network at ${networkUrl}?phone` : ''}
To play two people at once, open an address for each: ${addressOf('consultant')}, ${addressOf('frontdesk')} and so on.

${signIn} All passwords are "demo". SMS codes reach the demo phone, or else this terminal.
All accounts: ${accounts.map(({ account, phone }) => (isProd ? `${account} ${phone}` : account)).join(', ')}
`);
