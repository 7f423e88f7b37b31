export default {
  appId: 'com.vexa.newQuorvel',
  appName: '桐桐助手',
  webDir: 'dist',
  plugins: {
    SplashScreen: { launchShowDuration: 5000, androidScaleType: 'CENTER_CROP' }, // at most: the app hides it sooner
    SystemBars: { initialViewportFitValueHint: 'cover' },
  },
};
