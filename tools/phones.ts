/**
 * Makes the Android and the iOS project (`npm run phones`) from the built app, `capacitor.config.ts` and what stands here. They are
 * made anew each time, so nothing else may be kept in their folders.
 * With `--check` it makes nothing and fails when the installed packages can't make an app together.
 */
import { execSync, spawnSync } from 'node:child_process';
import { globSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import sharp, { type Sharp } from 'sharp';
import config from '../capacitor.config.ts';
import { otherApps } from '../src/settings/otherApps.ts';
import { appLogo, colours, launcherIcon, splash } from './drawings.ts';

process.chdir(`${import.meta.dirname}/..`);

/** What the app asks of the phone. Not all of it stands in the manifests of the plugins. */
const androidPermissions = `
    <uses-permission android:name="android.permission.CAMERA" />
    <uses-permission android:name="android.permission.RECORD_AUDIO" />
    <uses-permission android:name="android.permission.ACCESS_COARSE_LOCATION" />
    <uses-permission android:name="android.permission.ACCESS_FINE_LOCATION" />
    <uses-permission android:name="android.permission.POST_NOTIFICATIONS" />
    <uses-permission android:name="android.permission.FOREGROUND_SERVICE" />
    <uses-permission android:name="android.permission.FOREGROUND_SERVICE_MICROPHONE" />
    <uses-permission android:name="android.permission.WAKE_LOCK" />
    <uses-permission android:name="android.permission.READ_EXTERNAL_STORAGE" android:maxSdkVersion="32" />
    <uses-permission android:name="android.permission.WRITE_EXTERNAL_STORAGE" android:maxSdkVersion="29" />
`;

/** Shows the notice without which a drive is recorded only while the app is in front. It goes with the app when the user sweeps that away. */
const androidService = `
        <service
            android:name="io.capawesome.capacitorjs.plugins.foregroundservice.AndroidForegroundService"
            android:exported="false"
            android:foregroundServiceType="microphone"
            android:stopWithTask="true" />
`;

/** The sign of that notice: a microphone. */
const androidRecording = `<vector xmlns:android="http://schemas.android.com/apk/res/android"
    android:width="24dp" android:height="24dp" android:viewportWidth="24" android:viewportHeight="24">
    <path
        android:fillColor="#ffffff"
        android:pathData="M12,2a3,3 0 0,0 -3,3v6a3,3 0 0,0 6,0V5a3,3 0 0,0 -3,-3zM5,11h2a5,5 0 0,0 10,0h2a7,7 0 0,1 -6,6.9V22h-2v-4.1A7,7 0 0,1 5,11z" />
</vector>
`;

/** What iOS tells the user when it asks for a permission. */
const iosPermissions = `
\t<key>NSCameraUsageDescription</key>
\t<string>用于拍摄证件、车辆和交付照片，扫描二维码以及人脸识别</string>
\t<key>NSPhotoLibraryUsageDescription</key>
\t<string>用于选择需要上传的照片</string>
\t<key>NSPhotoLibraryAddUsageDescription</key>
\t<string>用于将拍摄和分享的照片保存到相册</string>
\t<key>NSMicrophoneUsageDescription</key>
\t<string>用于试驾录音和拍摄视频</string>
\t<key>NSLocationWhenInUseUsageDescription</key>
\t<string>用于确认您所在的门店，并记录试驾路线</string>
`;

/** Drives are recorded and followed while another app is in front. Without this the location service even ends the app. */
const iosBackground = `\t<key>UIBackgroundModes</key>
\t<array>
\t\t<string>audio</string>
\t\t<string>location</string>
\t</array>
`;

const propertyList = (content: string) => `<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0">
<dict>
${content}
</dict>
</plist>
`;

/** The app store asks why an app reads the dates of files: the plugin for files does, and only of the app's own. */
const iosPrivacy = propertyList(`\t<key>NSPrivacyAccessedAPITypes</key>
\t<array>
\t\t<dict>
\t\t\t<key>NSPrivacyAccessedAPIType</key>
\t\t\t<string>NSPrivacyAccessedAPICategoryFileTimestamp</string>
\t\t\t<key>NSPrivacyAccessedAPITypeReasons</key>
\t\t\t<array>
\t\t\t\t<string>C617.1</string>
\t\t\t</array>
\t\t</dict>
\t</array>`);

/** Hands the answer to the registration for notifications to the push plugin. */
const iosPush = `{
    func application(_ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)
    }

    func application(_ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError error: Error) {
        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)
    }
`;

/** Hands the home screen's quick actions to their plugin; the one that started the app waits until the plugin is there. */
const iosQuickActions = `{
    private var first: UIApplicationShortcutItem?

    func sceneDidBecomeActive(_ scene: UIScene) {
        if let item = first {
            first = nil
            press(item)
        }
    }

    func windowScene(_ windowScene: UIWindowScene, performActionFor shortcutItem: UIApplicationShortcutItem, completionHandler: @escaping (Bool) -> Void) {
        press(shortcutItem)
        completionHandler(true)
    }

    private func press(_ item: UIApplicationShortcutItem) {
        NotificationCenter.default.post(name: NSNotification.Name("handleAppShortcutNotification"), object: nil, userInfo: ["shortcutItem": item])
    }
`;

/** What plugins' build files may still have, though Gradle 9 or its Android plugin refuses it. */
const refusedByGradle9 = [/jcenter\(\)/, /proguard-android\.txt/, /^apply plugin: 'kotlin-android'/m];

const minSdkVersion = 26; // the barcode scanner runs on nothing older

const faults = misfits();
if (faults.length || process.argv.includes('--check')) {
  faults.forEach(fault => console.error(fault));
  process.exit(faults.length ? 1 : 0);
}

const { version } = JSON.parse(readFileSync('package.json', 'utf8'));
const [major, minor, patch] = version.split('.').map(Number);
const apps = Object.values(otherApps);

for (const platform of ['android', 'ios']) {
  rmSync(platform, { recursive: true, force: true });
  execSync(`npx cap add ${platform}`, { stdio: ['ignore', 'inherit', 'inherit'] });
}

edit('android/app/src/main/AndroidManifest.xml', {
  // Tokens and customers' recordings stay on the phone, also when its data moves to a new one.
  'android:allowBackup="true"': 'android:allowBackup="false"\n        android:dataExtractionRules="@xml/data_extraction_rules"',
  '<activity': '<activity\n            android:screenOrientation="portrait"',
  '    </application>': `${androidService}    </application>`,
  '</manifest>': `${androidPermissions}
    <queries>
${apps.map(app => `        <package android:name="${app.androidPackage}" />`).join('\n')}
    </queries>
</manifest>`,
});
writeFileSync('android/app/src/main/res/drawable/recording.xml', androidRecording);
writeFileSync('android/app/src/main/res/xml/data_extraction_rules.xml', `<data-extraction-rules>
    <device-transfer>
${['root', 'file', 'database', 'sharedpref', 'external'].map(domain => `        <exclude domain="${domain}" />`).join('\n')}
    </device-transfer>
</data-extraction-rules>
`);
edit('android/variables.gradle', { 'minSdkVersion = 24': `minSdkVersion = ${minSdkVersion}` });
edit('android/app/build.gradle', {
  'versionCode 1': `versionCode ${major * 10_000 + minor * 100 + patch}`,
  'versionName "1.0"': `versionName "${version}"`,
});
edit(`android/app/src/main/java/${config.appId.replaceAll('.', '/')}/MainActivity.java`, {
  // The app is light even where the system is dark, so the buttons on its lower edge must be dark. It leaves no state for a later start:
  // with one, a camera preview ends the app if it stops behind another app, or comes back without its page.
  'BridgeActivity {': `BridgeActivity {

    static {
        androidx.appcompat.app.AppCompatDelegate.setDefaultNightMode(androidx.appcompat.app.AppCompatDelegate.MODE_NIGHT_NO);
    }

    @Override
    @android.annotation.SuppressLint("MissingSuperCall")
    public void onSaveInstanceState(android.os.Bundle state) {}
`,
});
edit('android/app/src/main/res/values/ic_launcher_background.xml', { '#FFFFFF': colours.accent });
edit('android/app/src/main/res/values/styles.xml', {
  '<item name="android:background">@drawable/splash</item>': `<item name="windowSplashScreenBackground">${colours.dark}</item>
        <item name="windowSplashScreenAnimatedIcon">@mipmap/ic_launcher_foreground</item>`,
});

edit('ios/App/App/Info.plist', {
  '<string>en</string>': '<string>zh-Hans</string>', // the language of texts that iOS itself shows in the app
  [`Portrait</string>
\t\t<string>UIInterfaceOrientationLandscapeLeft</string>
\t\t<string>UIInterfaceOrientationLandscapeRight</string>`]: 'Portrait</string>', // only portrait, except on iPads, which must support all
  '\n</dict>\n</plist>': `${iosPermissions}${iosBackground}\t<key>LSApplicationQueriesSchemes</key>
\t<array>
${apps.map(app => `\t\t<string>${app.scheme}</string>`).join('\n')}
\t</array>
</dict>
</plist>`,
});
edit('ios/App/App/SceneDelegate.swift', {
  'UIWindowSceneDelegate {': `UIWindowSceneDelegate ${iosQuickActions}`,
  'window?.makeKeyAndVisible()': 'window?.makeKeyAndVisible()\n        first = connectionOptions.shortcutItem',
});
// After a call the recorder would begin its file anew, so the app itself goes on, in another file.
edit('node_modules/@capgo/capacitor-audio-recorder/ios/Sources/CapacitorAudioRecorderPlugin/CapacitorAudioRecorderPlugin.swift', {
  'if shouldResume {': 'if false {',
});
edit('ios/App/App/AppDelegate.swift', { 'UIApplicationDelegate {': `UIApplicationDelegate ${iosPush}` });
const project = 'ios/App/App.xcodeproj/project.pbxproj';
edit(project, {
  'MARKETING_VERSION = 1.0;': `MARKETING_VERSION = ${version};`,
  'IPHONEOS_DEPLOYMENT_TARGET = 15.0;': 'IPHONEOS_DEPLOYMENT_TARGET = 16.0;', // older web views can't run the app
});

writeFileSync('ios/App/App/PrivacyInfo.xcprivacy', iosPrivacy);
const [file, resource] = ['9575E84A302683D700000001', '9575E84A302683D700000002']; // any numbers that the project doesn't have yet
edit(project, {
  '/* End PBXFileReference section */': `\t\t${file} /* PrivacyInfo.xcprivacy */ = {isa = PBXFileReference; lastKnownFileType = text.xml; path = PrivacyInfo.xcprivacy; sourceTree = "<group>"; };
/* End PBXFileReference section */`,
  '/* End PBXBuildFile section */': `\t\t${resource} /* PrivacyInfo.xcprivacy in Resources */ = {isa = PBXBuildFile; fileRef = ${file} /* PrivacyInfo.xcprivacy */; };
/* End PBXBuildFile section */`,
  '/* Info.plist */,': `/* Info.plist */,\n\t\t\t\t${file} /* PrivacyInfo.xcprivacy */,`,
  '/* config.xml in Resources */,': `/* config.xml in Resources */,\n\t\t\t\t${resource} /* PrivacyInfo.xcprivacy in Resources */,`,
});

const team = config.ios.buildOptions.teamId;
if (team) {
  writeFileSync('ios/App/App/App.entitlements', propertyList('\t<key>aps-environment</key>\n\t<string>development</string>')); // Xcode changes it for the store
  edit(project, {
    'CODE_SIGN_STYLE = Automatic;': `CODE_SIGN_ENTITLEMENTS = App/App.entitlements;
\t\t\t\tCODE_SIGN_STYLE = Automatic;
\t\t\t\tDEVELOPMENT_TEAM = ${team};`,
  });
}

for (const file of globSync(['android/app/src/main/res/**/*.png', 'ios/App/App/Assets.xcassets/**/*.png'])) {
  const { width, height } = await sharp(file).metadata();
  await drawing(file, width, height).png({ palette: true }).toFile(file);
}

/** What doesn't fit together in the shell and its plugins. Otherwise only somebody who builds the Android app would learn of it. */
function misfits(): string[] {
  const found: string[] = [];
  const shell = ['core', 'cli', 'ios', 'android'].map(part => {
    const { name, version } = JSON.parse(readFileSync(`node_modules/@capacitor/${part}/package.json`, 'utf8'));
    return { series: version.replace(/\.\d+$/, ''), text: `${name} ${version}` }; // a patch may come out for some of them only
  });
  if (new Set(shell.map(({ series }) => series)).size > 1) {
    found.push(`These must be of one version, except for its last number: ${shell.map(({ text }) => text).join(', ')}`);
  }
  const users = spawnSync('npm ls @capacitor/core', { shell: true, encoding: 'utf8' });
  if (users.status) {
    const wanted = new Set(users.stdout.match(/"[^"]+" from [^,\n]+/g));
    found.push(`${shell[0].text} is installed, but wanted are ${[...wanted].join(', ')}`);
  }

  const sdk = (build: string, kind: string) => Number(new RegExp(`^ *${kind}.* (\\d+)$`, 'm').exec(build)?.[1]);
  const shellBuild = readFileSync('node_modules/@capacitor/android/capacitor/build.gradle', 'utf8');
  const gradle = Number(/com\.android\.tools\.build:gradle:(\d+)/.exec(shellBuild)![1]);
  const ours = { minSdk: minSdkVersion, compileSdk: sdk(shellBuild, 'compileSdk') };
  for (const file of globSync('node_modules/{*,@*/*}/android/build.gradle')) {
    const build = readFileSync(file, 'utf8');
    for (const [kind, limit] of Object.entries(ours)) {
      if (sdk(build, kind) > limit) {
        found.push(`${file} asks for ${kind} ${sdk(build, kind)}, but the app has ${limit}`);
      }
    }
    for (const line of gradle < 9 ? [] : refusedByGradle9) {
      found.push(...(build.match(line) ?? []).map(text => `${file} has ${text}, which the Gradle of ${shell[3].text} refuses`));
    }
  }
  return found;
}

/** Draws a picture in the size of the sample file that it replaces. */
function drawing(file: string, width: number, height: number): Sharp {
  if (file.includes('foreground')) {
    return sharp(Buffer.from(launcherIcon(width)));
  }
  if (file.includes('ic_launcher')) {
    return sharp(Buffer.from(appLogo(width)));
  }
  if (file.includes('AppIcon')) {
    return sharp(Buffer.from(appLogo(width))).flatten({ background: colours.accent }); // square, since iOS rounds the corners itself
  }
  const scene = Math.round((height * 750) / 1624); // the scene is extended to the sides to fill the width
  const left = Math.floor((width - scene) / 2);
  return sharp(Buffer.from(splash())).resize(scene, height).extend({ left, right: width - scene - left, extendWith: 'copy' });
}

/** Replaces texts in a file. Fails if one isn't there, as after an update of the template, unless it has been replaced before. */
function edit(file: string, changes: Record<string, string>): void {
  let text = readFileSync(file, 'utf8');
  for (const [old, changed] of Object.entries(changes)) {
    if (!text.includes(old) && !text.includes(changed)) {
      throw new Error(`${file} has no ${old}`);
    }
    text = text.replaceAll(old, () => changed);
  }
  writeFileSync(file, text);
}
