const cities = { 青禾市: ['溪桥区', '望禾区', '松岗县'], 云汀市: ['汀南区', '汀北县'], 北屿市: ['屿东区', '松汀县'] };

/** The whole country: one province. */
export const regions = [{
  provRegionId: '910000',
  provRegionName: '东屿省',
  citylist: Object.entries(cities).map(([cityRegionName, areas], city) => ({
    cityRegionId: `910${city + 1}00`,
    cityRegionName,
    arealist: areas.map((areaRegionName, area) => ({ areaRegionId: `910${city + 1}0${area + 1}`, areaRegionName })),
  })),
}];
