/**
 * Holds the reference texts on the periods of music history as one constant record, with nothing
 * computed or loaded. A period's id leads to its card, and the card carries its musicians inline,
 * so one lookup yields everything about the period. Two sequences share the flat record: the
 * Western periods from ancient to contemporary, then the Chinese ones from pre_qin to
 * contemporary_cn. No field says which sequence a card belongs to; only its key and the prefix of
 * its musicians' ids tell them apart. The keys are plain strings to the type checker, so a
 * misspelt id is not reported and finds undefined at run time.
 */
interface Musician {
  /**
   * Unique across all the periods, not just within one card. The numbering runs on from card to
   * card, m001 to m037 for the Western periods and cm001 to cm026 for the Chinese ones, so a
   * musician added to an early period needs a number beyond the last one or a renumbering of those
   * that follow.
   */
  id: string
  /**
   * Display text in Chinese, mostly a short form for the Western musicians. The portrait's file
   * name uses Latin letters and can't be derived from it, which is why the two are stored
   * separately.
   */
  name: string
  /**
   * Free text for display, not a range to parse or sort by. Besides two plain years it may hold an
   * approximate one, a year BC marked with 前, a span in which the person was active, or just a
   * dynasty or an era. An entry that ends in the dash, such as "1935—", has no closing year.
   */
  years: string
  /** File name of the portrait. */
  image: string
}

/**
 * The content of one card. All five fields are required, so a new period has to supply each of
 * them, and a reader of the card needs no checks for absent ones. The card doesn't contain its own
 * id: code that passes a card on has to pass the key along if it is needed later.
 */
export interface PeriodInfo {
  /**
   * The title in Chinese, independent of the key. Keys such as modern and modern_cn differ only by
   * a suffix, while their titles are worded differently, so a title can be edited without touching
   * any lookup.
   */
  name: string
  /**
   * Display text like the musicians' years, with forms such as 约 for an approximate year, 公元前 for
   * BC and 至今 for a period that still lasts. Periods may overlap: the romantic one runs to 1900
   * while the modern one starts about 1890. A year therefore doesn't always point to a single
   * period, and the sequence comes from the order of the record's entries.
   */
  years: string
  /**
   * A single paragraph of prose without line breaks or markup, so it can be shown as plain text.
   */
  background: string
  /**
   * Short statements, each a separate item without a closing full stop. Cards hold four or five of
   * them, so a layout can't count on a fixed number. The items contain commas of their own, so
   * joining them with commas would blur where one ends.
   */
  features: string[]
  /**
   * Empty when a period names nobody, as for ancient, and never left out, so a loop over it needs
   * no check but a heading above it may have nothing to introduce. The other cards list three to
   * six people. The order follows the ids and isn't strictly by birth: in contemporary_cn someone
   * born in 1937 comes before someone born in 1922.
   */
  musicians: Musician[]
}

/** The card of each period, by the period's id. */
export const periodsInfo: Record<string, PeriodInfo> = {
  ancient: {
    name: '远古与古代音乐',
    years: '约公元前40000年—476年',
    background:
      '音乐起源于人类的劳动、祭祀与交流。从史前骨笛，到两河流域、古埃及的里拉琴与竖琴，再到古希腊、古罗马的歌唱与戏剧，音乐始终与诗歌、舞蹈和仪式结合在一起。古希腊人还用数的比例说明音程，奠定了西方音乐理论的基础。',
    features: [
      '以单声部歌唱为主，节奏随诗歌的长短音变化',
      '音乐与诗歌、舞蹈、戏剧和祭祀不可分割',
      '主要乐器有里拉琴、基萨拉琴和阿夫洛斯管',
      '毕达哥拉斯学派用弦长比例解释音程',
    ],
    musicians: [],
  },
  medieval: {
    name: '中世纪音乐',
    years: '约476年—1450年',
    background:
      '西罗马帝国灭亡后，基督教会成为音乐活动的中心。修道院保存并传授圣咏，记谱法由纽姆谱逐步发展到有线谱。9世纪出现的奥尔加农开启了复调音乐的历史；与此同时，游吟诗人的世俗歌曲在宫廷与城市中流传。',
    features: [
      '格里高利圣咏为单声部，无伴奏，使用教会调式',
      '从平行奥尔加农发展出多声部的复调音乐',
      '记谱法逐渐能够准确记录音高与节奏',
      '世俗音乐以特罗巴多尔、特罗威尔的歌曲为代表',
    ],
    musicians: [
      { id: 'm001', name: '圭多', years: '约991—1033后', image: 'guido.png' },
      { id: 'm002', name: '希尔德加德', years: '1098—1179', image: 'hildegard.png' },
      { id: 'm003', name: '佩罗坦', years: '活跃于1200年前后', image: 'perotin.png' },
      { id: 'm004', name: '马肖', years: '约1300—1377', image: 'machaut.png' },
    ],
  },
  renaissance: {
    name: '文艺复兴音乐',
    years: '约1450年—1600年',
    background:
      '人文主义思潮使音乐更关注人的情感与听觉的美感。勃艮第、法-佛兰德的作曲家把复调艺术推向完善，并活跃于欧洲各地的宫廷与教堂。乐谱印刷的发明让音乐走进市民家庭，宗教改革则带来了会众齐唱的众赞歌。',
    features: [
      '多为四至六个地位平等的声部，常用模仿手法',
      '三度、六度成为协和音程，和声丰满匀称',
      '弥撒曲、经文歌与牧歌、尚松并盛',
      '音乐注重表现歌词的含义',
      '器乐逐渐脱离声乐而独立',
    ],
    musicians: [
      { id: 'm005', name: '杜费', years: '约1397—1474', image: 'dufay.png' },
      { id: 'm006', name: '若斯坎', years: '约1450—1521', image: 'josquin.png' },
      { id: 'm007', name: '帕莱斯特里那', years: '约1525—1594', image: 'palestrina.png' },
      { id: 'm008', name: '拉索', years: '约1532—1594', image: 'lassus.png' },
      { id: 'm009', name: '伯德', years: '约1540—1623', image: 'byrd.png' },
    ],
  },
  baroque: {
    name: '巴洛克音乐',
    years: '1600年—1750年',
    background:
      '歌剧的诞生揭开了巴洛克时期的序幕。音乐服务于宫廷的排场和教会的礼仪，也进入面向公众的剧院。大小调体系取代了教会调式，提琴制作达到顶峰，协奏曲、组曲、赋格、清唱剧等体裁相继成熟。',
    features: [
      '通奏低音贯穿全曲，主调与复调并用',
      '大小调体系与功能和声逐步确立',
      '强调对比：强与弱、独奏与合奏',
      '一首乐曲或一个乐章大多保持同一种情感',
      '旋律装饰华丽，节奏持续不断',
    ],
    musicians: [
      { id: 'm010', name: '蒙特威尔第', years: '1567—1643', image: 'monteverdi.png' },
      { id: 'm011', name: '普赛尔', years: '1659—1695', image: 'purcell.png' },
      { id: 'm012', name: '维瓦尔第', years: '1678—1741', image: 'vivaldi.png' },
      { id: 'm013', name: '拉莫', years: '1683—1764', image: 'rameau.png' },
      { id: 'm014', name: '巴赫', years: '1685—1750', image: 'bach.png' },
      { id: 'm015', name: '亨德尔', years: '1685—1759', image: 'handel.png' },
    ],
  },
  classical: {
    name: '古典主义音乐',
    years: '约1750年—1820年',
    background:
      '启蒙运动崇尚理性、自然与平等，音乐随之追求清晰、均衡的美。公开音乐会和乐谱出版兴起，钢琴取代羽管键琴。以维也纳为中心，海顿、莫扎特、贝多芬把交响曲、奏鸣曲和弦乐四重奏发展到成熟，史称维也纳古典乐派。',
    features: [
      '以主调音乐为主，旋律清晰，乐句对称',
      '奏鸣曲式成为最重要的结构原则',
      '交响曲、协奏曲、四重奏形成固定的乐章布局',
      '强弱变化细致，乐队编制趋于标准',
    ],
    musicians: [
      { id: 'm016', name: '格鲁克', years: '1714—1787', image: 'gluck.png' },
      { id: 'm017', name: '海顿', years: '1732—1809', image: 'haydn.png' },
      { id: 'm018', name: '莫扎特', years: '1756—1791', image: 'mozart.png' },
      { id: 'm019', name: '贝多芬', years: '1770—1827', image: 'beethoven.png' },
    ],
  },
  romantic: {
    name: '浪漫主义音乐',
    years: '约1820年—1900年',
    background:
      '作曲家把个人情感、想象与自然、文学结合起来，音乐表现的范围空前扩大。艺术歌曲、钢琴小品精致入微，交响诗、乐剧则规模宏大。19世纪下半叶，俄罗斯、捷克、北欧等地的作曲家以本民族的音调创作，形成民族乐派。',
    features: [
      '强调主观情感，旋律富于歌唱性',
      '半音和声丰富，转调自由，调性逐渐扩张',
      '标题音乐兴盛，与文学、绘画结合紧密',
      '乐队扩大，钢琴技巧高度发展',
      '民族乐派从民间音乐中汲取素材',
    ],
    musicians: [
      { id: 'm020', name: '舒伯特', years: '1797—1828', image: 'schubert.png' },
      { id: 'm021', name: '肖邦', years: '1810—1849', image: 'chopin.png' },
      { id: 'm022', name: '李斯特', years: '1811—1886', image: 'liszt.png' },
      { id: 'm023', name: '瓦格纳', years: '1813—1883', image: 'wagner.png' },
      { id: 'm024', name: '勃拉姆斯', years: '1833—1897', image: 'brahms.png' },
      { id: 'm025', name: '柴可夫斯基', years: '1840—1893', image: 'tchaikovsky.png' },
    ],
  },
  modern: {
    name: '现代音乐',
    years: '约1890年—1945年',
    background:
      '19世纪末，传统的调性与形式受到挑战。印象主义探索色彩，表现主义揭示内心，原始主义释放节奏，新古典主义回望过去。两次世界大战改变了社会，也让音乐语言迅速分化；录音与广播则使音乐传遍世界。',
    features: [
      '调性模糊甚至被放弃，不协和音获得解放',
      '节奏复杂多变，打击乐地位提高',
      '十二音技法用音列组织音高',
      '爵士乐与各民族民间音乐进入创作',
    ],
    musicians: [
      { id: 'm026', name: '德彪西', years: '1862—1918', image: 'debussy.png' },
      { id: 'm027', name: '勋伯格', years: '1874—1951', image: 'schoenberg.png' },
      { id: 'm028', name: '拉威尔', years: '1875—1937', image: 'ravel.png' },
      { id: 'm029', name: '巴托克', years: '1881—1945', image: 'bartok.png' },
      { id: 'm030', name: '斯特拉文斯基', years: '1882—1971', image: 'stravinsky.png' },
      { id: 'm031', name: '肖斯塔科维奇', years: '1906—1975', image: 'shostakovich.png' },
    ],
  },
  contemporary: {
    name: '当代西方音乐',
    years: '1945年至今',
    background:
      '第二次世界大战以后，作曲家从零开始思考什么是音乐。录音机、合成器和电脑带来全新的声音，偶然、音色、空间都成为创作的对象。20世纪60年代以后，简约主义等潮流重新拉近了与听众的距离，多种风格并存成为常态。',
    features: [
      '电子音乐与具体音乐拓展了声音的来源',
      '整体序列主义与偶然音乐走向两个极端',
      '简约主义以反复和渐变构成作品',
      '风格多元，各种音乐之间的界限日益模糊',
    ],
    musicians: [
      { id: 'm032', name: '梅西安', years: '1908—1992', image: 'messiaen.png' },
      { id: 'm033', name: '凯奇', years: '1912—1992', image: 'cage.png' },
      { id: 'm034', name: '利盖蒂', years: '1923—2006', image: 'ligeti.png' },
      { id: 'm035', name: '施托克豪森', years: '1928—2007', image: 'stockhausen.png' },
      { id: 'm036', name: '帕特', years: '1935—', image: 'part.png' },
      { id: 'm037', name: '赖希', years: '1936—', image: 'reich.png' },
    ],
  },
  pre_qin: {
    name: '先秦音乐',
    years: '远古—公元前221年',
    background:
      '从贾湖骨笛到曾侯乙编钟，中国音乐在数千年间达到很高的水平。西周建立礼乐制度，以音乐区分等级、教化人心；春秋战国时期诸子百家对音乐的意义展开争论，三分损益法和十二律的理论也已形成。',
    features: [
      '诗、乐、舞三位一体，多用于祭祀与礼仪',
      '乐器按材料分为金、石、土、革、丝、木、匏、竹八音',
      '钟磬乐队规模宏大，编钟能够一钟双音',
      '形成五声、七声音阶与十二律',
    ],
    musicians: [
      { id: 'cm001', name: '师旷', years: '春秋时期', image: 'shikuang.png' },
      { id: 'cm002', name: '孔子', years: '前551—前479', image: 'kongzi.png' },
      { id: 'cm003', name: '伯牙', years: '春秋战国时期', image: 'boya.png' },
    ],
  },
  han_tang: {
    name: '汉唐音乐',
    years: '公元前221年—960年',
    background:
      '汉代乐府采集民歌，相和歌、鼓吹乐兴盛。丝绸之路开通后，琵琶、筚篥等西域乐器和乐曲传入中原。唐代国力强盛，宫廷燕乐汇集中外音乐，教坊、梨园人才辈出，歌舞大曲达到顶峰，并影响到日本、朝鲜半岛。',
    features: [
      '歌舞音乐占主导地位，唐代大曲规模宏大',
      '西域音乐与中原音乐广泛交融',
      '宫廷设立乐府、教坊、梨园等机构',
      '古琴文字谱、减字谱与工尺谱的前身相继出现',
    ],
    musicians: [
      { id: 'cm004', name: '李延年', years: '西汉', image: 'liyannian.png' },
      { id: 'cm005', name: '蔡邕', years: '133—192', image: 'caiyong.png' },
      { id: 'cm006', name: '嵇康', years: '约223—约262', image: 'jikang.png' },
      { id: 'cm007', name: '苏祗婆', years: '活跃于6世纪', image: 'suzhipo.png' },
      { id: 'cm008', name: '李隆基', years: '685—762', image: 'lilongji.png' },
    ],
  },
  song_yuan: {
    name: '宋元音乐',
    years: '960年—1368年',
    background:
      '城市经济繁荣，瓦舍勾栏遍布，音乐的中心从宫廷转向市民。词的歌唱、说唱和杂剧蓬勃发展，最终形成结构完整的南戏与元杂剧。文人参与创作，留下了珍贵的词乐谱与琴曲，拉弦乐器也开始流行。',
    features: [
      '市民音乐兴起，说唱与戏曲成为主流',
      '词调音乐盛行，姜夔留下带谱的自度曲',
      '元杂剧用北曲，南戏用南曲，风格刚柔不同',
      '奚琴、马尾胡琴等拉弦乐器得到发展',
    ],
    musicians: [
      { id: 'cm009', name: '姜夔', years: '约1155—约1221', image: 'jiangkui.png' },
      { id: 'cm010', name: '郭沔', years: '约1190—约1260', image: 'guomian.png' },
      { id: 'cm011', name: '关汉卿', years: '约1230—约1300', image: 'guanhanqing.png' },
      { id: 'cm012', name: '王实甫', years: '约1260—约1336', image: 'wangshifu.png' },
    ],
  },
  ming_qing: {
    name: '明清音乐',
    years: '1368年—1840年',
    background:
      '民间音乐空前丰富，小曲、弹词、鼓词传唱各地。戏曲声腔不断更替，昆山腔婉转细腻，梆子、皮黄激越奔放，最终孕育出京剧。大量琴谱、曲谱刊行传世；朱载堉最早算出十二平均律，西方乐理与键盘乐器也开始传入。',
    features: [
      '戏曲四大声腔争胜，昆曲与京剧先后兴盛',
      '说唱、民歌小曲和器乐合奏遍及城乡',
      '《神奇秘谱》等大批谱集得以刊行',
      '朱载堉提出新法密率，即十二平均律',
    ],
    musicians: [
      { id: 'cm013', name: '朱权', years: '1378—1448', image: 'zhuquan.png' },
      { id: 'cm014', name: '魏良辅', years: '活跃于16世纪', image: 'weiliangfu.png' },
      { id: 'cm015', name: '朱载堉', years: '1536—1611', image: 'zhuzaiyu.png' },
      { id: 'cm016', name: '汤显祖', years: '1550—1616', image: 'tangxianzu.png' },
    ],
  },
  modern_cn: {
    name: '近现代音乐',
    years: '1840年—1949年',
    background:
      '随着新式学堂的建立，学堂乐歌传播开来，西方乐理、乐器与作曲技法进入中国。萧友梅、黄自等人创办专业音乐教育，刘天华改进国乐。抗日战争时期，救亡歌曲响遍全国，《黄河大合唱》等作品成为时代的强音。',
    features: [
      '学堂乐歌开启近代音乐教育',
      '专业音乐院校与新式创作兴起',
      '二胡、琵琶等民族乐器走上独奏舞台',
      '群众歌曲与大合唱鼓舞民族精神',
    ],
    musicians: [
      { id: 'cm017', name: '萧友梅', years: '1884—1940', image: 'xiaoyoumei.png' },
      { id: 'cm018', name: '刘天华', years: '1895—1932', image: 'liutianhua.png' },
      { id: 'cm019', name: '黄自', years: '1904—1938', image: 'huangzi.png' },
      { id: 'cm020', name: '冼星海', years: '1905—1945', image: 'xianxinghai.png' },
      { id: 'cm021', name: '聂耳', years: '1912—1935', image: 'nieer.png' },
    ],
  },
  contemporary_cn: {
    name: '当代中国音乐',
    years: '1949年至今',
    background:
      '新中国成立后，各地建立音乐院校和表演团体，民间音乐得到系统的收集与整理。《梁祝》等作品探索交响音乐的民族化。改革开放以来，新潮音乐、流行音乐和民族器乐共同发展，一批作曲家与演奏家走上世界舞台。',
    features: [
      '交响音乐与民族音调深度结合',
      '大型民族管弦乐队形成并不断完善',
      '现代作曲技法与传统文化相互激发',
      '昆曲、古琴等列入人类非物质文化遗产',
    ],
    musicians: [
      { id: 'cm022', name: '贺绿汀', years: '1903—1999', image: 'heluting.png' },
      { id: 'cm023', name: '刘文金', years: '1937—2013', image: 'liuwenjin.png' },
      { id: 'cm024', name: '朱践耳', years: '1922—2017', image: 'zhujianer.png' },
      { id: 'cm025', name: '陈钢', years: '1935—', image: 'chengang.png' },
      { id: 'cm026', name: '谭盾', years: '1957—', image: 'tandun.png' },
    ],
  },
}
