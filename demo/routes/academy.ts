import type { Api } from '../api.ts';
import { pageOf } from '../paging.ts';
import type { Course } from '../records.ts';
import type { World } from '../world.ts';

/** The training academy, and the wall of staff feedback. */
export function academy(api: Api, world: World) {
  const card = ({ id, title, description, picture, comments, likes }: Course) =>
    ({ id, title, description, imageUrl: picture, coverUrl: picture, commentCount: comments, zanCount: likes });

  api.post('/api/v1/EProduct/GetProductListHot', ({ body }) => {
    const { list, total } = pageOf(world.courses.filter(({ hot }) => hot), body.page, body.pageSize);
    return { list: list.map(card), totalCount: total };
  });

  api.get('/api/v1/EProduct/GetProductCompulsory', ({ query }) =>
    pageOf(world.courses.filter(({ recommended }) => recommended).map(card), query.page, query.size));

  api.get('/api/v1/exam/GetCourseSeriesListByUser', ({ query }) =>
    pageOf(world.courses.filter(({ takenIn }) => takenIn && takenIn === query.time).map(card), query.page, query.size));

  api.get('/api/v1/customervoice/totalUpWallDatas', ({ query }) =>
    pageOf(world.wall.map(({ summary, status, authors }) => ({
      questionSummary: summary, upWallStatus: status, questionUpWallDtos: authors,
    })), query.pageNumber, query.pageSize));
}
