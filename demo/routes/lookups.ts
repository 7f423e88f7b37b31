/*
 * Answers the small lookups that fill pickers and forms: platforms, regions, series, models,
 * colours, rival products and dictionaries. Most answers come from seed constants or are reshaped
 * from the models in the shared world on each request, so they change nothing. The two upload
 * routes are the exception, since they hand picture bytes to keepPicture together with the world
 * and answer with what it returns.
 */
import { refuse, type Api } from '../api.ts';
import { keepPicture, readPicture } from '../pictures.ts';
import type { Model } from '../records.ts';
import { platforms } from '../seed/customers.ts';
import { saleDict } from '../seed/deliveries.ts';
import { demandDict } from '../seed/demands.ts';
import { regions } from '../seed/regions.ts';
import { brands, rivals } from '../seed/vehicles.ts';
import type { World } from '../world.ts';

/** Requests that pages of several areas use. */
export function lookups(api: Api, world: World) {
  api.get('/api/v1/onlineOrder/platformList', () => platforms.map(name => ({ name })));

  api.get('/api/v1/region/regions', () => regions);

  /** If the address lacks the county, it is found by the street, which has the same name. */
  api.get('/api/v1/region/:address', ({ path: { address } }) => {
    // Each level is searched inside the one found before, so an address without a known province
    // gives no city or county either.
    const province = regions.find(({ provRegionName }) => address.includes(provRegionName));
    const city = province?.citylist.find(({ cityRegionName }) => address.includes(cityRegionName));
    const area = city?.arealist.find(({ areaRegionName }) => address.includes(areaRegionName.slice(0, 2)));
    const region = {
      provRegionName: province?.provRegionName, cityRegionName: city?.cityRegionName, areaRegionName: area?.areaRegionName,
    };
    // Removes the first occurrence of each full name, from province down to county, and skips
    // levels that weren't found. If the address has only the first two characters of a county, the
    // full name doesn't occur in it and that text stays in tmpAddress.
    return { region, tmpAddress: Object.values(region).reduce<string>((rest, name) => rest.replace(name ?? '', ''), address) };
  });

  api.get('/api/v1/vehicle/series', () =>
    brands.map(({ id, name }) => {
      // Keyed by seriesId, so several models of one series give one entry.
      const series = new Map(world.models.filter(({ brandId }) => brandId === id).map(model => [model.seriesId, model]));
      return {
        varietyId: id, varietyName: name,
        seriesList: [...series.values()].map(({ seriesId, seriesCode, seriesName }) => ({ seriesId, seriesCode, seriesName })),
      };
    }));

  const colorsOf = ({ colors }: Model) => colors.map(({ id, name }) => ({ colorId: id, color: name }));

  api.get('/api/v1/vehicle/model', ({ query }) =>
    world.models.filter(({ seriesCode }) => seriesCode === query.seriseCode).map(model => ({
      modelId: model.id, modelName: model.name, modelCode: `M${model.id}`, colorList: colorsOf(model),
    })));

  api.get('/api/v1/vehicle/colors', ({ query }) => world.models.filter(({ id }) => id === query.modelId).flatMap(colorsOf));

  // Without a brandId all rivals are listed.
  api.get('/api/v1/vehicle/compatibleProducts', ({ query }) =>
    rivals.filter(({ brands }) => !query.brandId || brands.includes(Number(query.brandId))).map(({ name, series }) => ({
      compatibleBrand: name, compatibleSeries: series,
    })));

  api.get('/api/v1/getDict', ({ query }) => (query.type === '2' ? demandDict : query.type === '0' ? saleDict : refuse(404, '没有这个字典')));

  api.post('/api/v1/files/type/base64/upload', ({ body }) => ({
    objectUrl: keepPicture(world, readPicture(body.content) ?? refuse(400, '图片无法识别')),
  }));

  // An empty file is refused like a missing one. The extension is the last run of word characters
  // in lower case, so "car.JPG" gives "jpg".
  api.post('/api/v1/files/type/:type', async ({ body: { file } }) =>
    (file instanceof File && file.size
      ? { objectUrl: keepPicture(world, new Uint8Array(await file.arrayBuffer()), /\w+$/.exec(file.name)?.[0].toLowerCase()) }
      : refuse(400, '没有收到文件')));
}
