/**
 * The apps that this one opens, with their address scheme on iOS and their package on Android. A phone only says whether an app is
 * installed if the native project lists it, so `tools/phones.ts` writes this list into the projects.
 */
export const otherApps = {
  workChat: { scheme: 'wxwork', androidPackage: 'com.tencent.wework' },
  academy: { scheme: 'vexa', androidPackage: 'com.VEXA.start.h' },
  community: { scheme: 'redezaroreze', androidPackage: 'com.nimbo.redezaroreze' },
} as const;

export type OtherApp = (typeof otherApps)[keyof typeof otherApps];
