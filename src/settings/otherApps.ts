/**
 * The apps that this one opens: the address scheme that iOS knows each by, and the package that Android starts. Phones tell only
 * of apps that the native projects name, so those are made from this list.
 */
export const otherApps = {
  workChat: { scheme: 'wxwork', androidPackage: 'com.tencent.wework' },
  academy: { scheme: 'vexa', androidPackage: 'com.VEXA.start.h' },
  community: { scheme: 'redezaroreze', androidPackage: 'com.nimbo.redezaroreze' },
} as const;

export type OtherApp = (typeof otherApps)[keyof typeof otherApps];
