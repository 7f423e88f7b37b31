export default {
  appId: 'com.vexa.newQuorvel',
  appName: '桐桐助手',
  webDir: 'dist',
  plugins: {
    SplashScreen: { launchShowDuration: 5000, androidScaleType: 'CENTER_CROP' }, // at most: the app hides it sooner
    SystemBars: { initialViewportFitValueHint: 'cover' },
    Keyboard: { autoBackdropColor: 'dom' }, // else the window behind an iPhone's keyboard is black
    StatusBar: { style: 'DARK' }, // for dark headers; iOS returns to it after each screen of the phone's own, such as the camera
  },

  // What the deployment signs the apps with. None of it gets into them.
  android: {
    buildOptions: {
      releaseType: 'APK',
      signingType: 'apksigner', // the only one whose packages phones still install
      keystorePath: '', // seen from android/, but outside it
      keystoreAlias: '',
      keystorePassword: process.env['KEYSTORE_PASSWORD'],
      keystoreAliasPassword: process.env['KEYSTORE_PASSWORD'],
    },
  },
  ios: { buildOptions: { teamId: '' } }, // `npm run phones` enters it in the project, with the right to receive notifications
};
