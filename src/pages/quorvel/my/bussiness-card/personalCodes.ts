import type { ApiResponse } from '#api/client';
import { getHengchuanCode, getUserQrCode, getWeChatCode } from '#api/my';
import { storedUserInfo } from '#services/session/sessionStore';

/** One of the codes by which customers find the user. */
export interface PersonalCode {
  title: string;
  logo: string;
  /** Requests the address of the code's picture. */
  ask(): Promise<ApiResponse<string | null | undefined>>;
  /** Tells users without this code how to get it. */
  missing: string;
}

const toSetUp = '请联系管理员配置个人码';

const enterpriseCode = (title: string, type: '0' | '1'): PersonalCode => ({
  title,
  logo: 'qiwei',
  missing: '请先加入企业微信',
  async ask() {
    const answer = await getWeChatCode(type);
    return { ...answer, data: answer.data?.qrCode };
  },
});

/** The codes of the user's account in the enterprise chat, one for each brand. */
export const enterpriseCodes = [enterpriseCode('青岚企微个人码', '0'), enterpriseCode('新恒川企微个人码', '1')];

/** The codes by the `codeType` with which the card page is opened. */
export const personalCodes: Record<string, PersonalCode> = {
  桐桐邦个人码: { title: '桐桐邦个人码', logo: 'qinglan', missing: toSetUp, ask: getUserQrCode },
  新恒川个人码: { title: '新恒川个人码', logo: 'Hengchuan', missing: toSetUp, ask: () => getHengchuanCode(storedUserInfo()?.tel ?? '') },
  企微个人码: enterpriseCodes[0],
};
