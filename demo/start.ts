import { execSync } from 'node:child_process';
import { globSync, statSync } from 'node:fs';
import { networkInterfaces } from 'node:os';
import { parseArgs } from 'node:util';
import { accounts } from './seed/people.ts';
import { startServer, type ServerOptions } from './server.ts';

process.chdir(`${import.meta.dirname}/..`);

const { values } = parseArgs({ options: { mode: { type: 'string', default: 'uat' }, port: { type: 'string', default: '8100' } } });
if (!['uat', 'prod', 'sit'].includes(values.mode)) {
  console.error('--mode takes uat, prod or sit.');
  process.exit(1);
}

const changed = (file: string) => statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0;
const built = changed('dist/index.html');
if (globSync(['src/**/*', '*.json']).some(file => changed(file) > built)) {
  execSync('npx ng build', { stdio: 'inherit' });
}

const port = Number(values.port);
const { url } = await startServer({ port, mode: values.mode as ServerOptions['mode'] }).catch((error: NodeJS.ErrnoException) => {
  console.error(error.code === 'EADDRINUSE' ? `Port ${port} is taken; try: npm start -- --port ${port + 1}` : error);
  process.exit(1);
});
const network = Object.values(networkInterfaces()).flat().find(address => address?.family === 'IPv4' && !address.internal);

console.log(`
The app runs at ${url}${network ? `, on a phone in the same network at http://${network.address}:${port}/` : ''}

Sign in as consultant, manager or frontdesk; the password is "demo". SMS codes reach the demo phone, or else this terminal.
More accounts: ${accounts.slice(2).map(({ account }) => account).filter(account => account !== 'frontdesk').join(', ')}
`);
