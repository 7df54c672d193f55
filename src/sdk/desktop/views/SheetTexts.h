/// The words of the phone's own sheets. They can't come from the game's tables: a sheet may show before those are
/// there.
#pragma once

#include <string>

namespace game::Desktop {

struct SheetText {
    /// In the language that the game has told the SDK, or else in the device's.
    operator std::string() const;

    const char* english;
    const char* korean;
    const char* japanese;
    const char* chinese;
};

namespace SheetTexts {

/// Chinese has forms of its own for many signs.
inline constexpr SheetText Font{"Fonts/Default", "Fonts/Default", "Fonts/Default", "Fonts/Variants/zh-cn/Default"};

inline constexpr SheetText Coupon{"Coupons", "쿠폰", "クーポン", "优惠券"};
inline constexpr SheetText Support{"Customer support", "고객센터", "カスタマーサポート", "客服中心"};
inline constexpr SheetText Questions{"Common questions", "자주 묻는 질문", "よくある質問", "常见问题"};
inline constexpr SheetText Inquiry{"Write to us", "문의하기", "お問い合わせ", "联系我们"};
inline constexpr SheetText Inquiries{"Your inquiries", "문의 내역", "お問い合わせ履歴", "咨询记录"};
inline constexpr SheetText Guide{"Game guide", "게임 가이드", "ゲームガイド", "游戏指南"};
inline constexpr SheetText Notices{"Notices", "공지사항", "お知らせ", "公告"};
inline constexpr SheetText Promotion{"Events and offers", "이벤트와 혜택", "イベントとキャンペーン", "活动与优惠"};
inline constexpr SheetText WebPage{"Web page", "웹 페이지", "ウェブページ", "网页"};
inline constexpr SheetText OnAPhone{"On a phone, this page opens here.", "휴대폰에서는 이곳에 페이지가 열립니다.",
                                    "スマートフォンでは、ここにページが開きます。", "在手机上，页面会在这里打开。"};
inline constexpr SheetText OpenInBrowser{"Open in the browser", "브라우저에서 열기", "ブラウザで開く",
                                         "在浏览器中打开"};

// What the pages say

inline constexpr SheetText NoCoupons{"There are no coupons at the moment.", "지금은 사용할 수 있는 쿠폰이 없습니다.",
                                     "現在使えるクーポンはありません。", "目前没有可用的优惠券。"};
inline constexpr SheetText SupportText{
    "Has something gone wrong? Restart the game first. What you own is safe with the server.",
    "문제가 생겼나요? 먼저 게임을 다시 시작해 보세요. 가진 것은 모두 서버에 안전하게 남아 있습니다.",
    "お困りですか？ まずゲームを再起動してみてください。\nデータはサーバーに残っています。",
    "遇到问题了吗？请先重启游戏。你拥有的一切都安全地保存在服务器上。"};
inline constexpr SheetText QuestionsText{
    "Why can't I start a stage? It costs energy, which comes back with time.\n\n"
    "Where are my rewards? In the mail, when there was no room for them.",
    "스테이지를 시작할 수 없나요? 에너지가 필요하고, 에너지는 시간이 지나면 차오릅니다.\n\n"
    "보상이 보이지 않나요? 자리가 없었다면 우편함에 있습니다.",
    "ステージを始められないときは？ エネルギーが必要です。時間がたつと回復します。\n\n"
    "報酬が見当たらないときは？ 空きがなければメールに届いています。",
    "无法开始关卡？关卡会消耗体力，体力会随时间恢复。\n\n找不到奖励？背包放不下时，奖励会寄到邮箱。"};
inline constexpr SheetText InquiryText{"This game runs on your own machine: there is nobody here to write to.",
                                       "이 게임은 이 컴퓨터에서 혼자 실행되므로 문의를 받는 곳이 없습니다.",
                                       "このゲームはお使いのパソコンだけで動いているため、お問い合わせ先はありません。",
                                       "本游戏在你自己的电脑上运行，因此没有可以联系的客服。"};
inline constexpr SheetText NoInquiries{"You have written no letters yet.", "아직 문의한 내역이 없습니다.",
                                       "お問い合わせはまだありません。", "你还没有提交过咨询。"};
inline constexpr SheetText GuideText{
    "Your creatures fight by themselves. Touch one that glitters to use its skill, and drag a card onto one to let "
    "that medal take its place.\n\nVictories bring gold, items and medals. Raise your medals under “Upgrade”, and draw "
    "new ones under “Summon”.",
    "메달은 스스로 싸웁니다. 반짝이는 메달을 터치하면 스킬을 쓰고, 카드를 끌어다 놓으면 교대합니다.\n\n"
    "승리하면 골드와 아이템, 메달을 얻습니다. 메달은 육성하고, 새 메달은 소환하세요.",
    "メダルは自動で戦います。光っているメダルをタッチするとスキルを使い、カードを重ねると交代します。\n\n"
    "勝つとゴールドやアイテム、メダルが手に入ります。メダルは育成し、新しいメダルは召喚しましょう。",
    "徽章会自动战斗。点击发光的徽章即可施放技能，把卡片拖到场上的徽章上即可换人。\n\n"
    "胜利会带来金币、道具和徽章。你可以培养徽章，也可以召唤新的徽章。"};
inline constexpr SheetText NoNotices{"There is nothing new today. Have a good journey!",
                                     "오늘은 새로운 소식이 없습니다. 즐거운 여행 하세요!",
                                     "今日のお知らせはありません。\nよい旅を！", "今天没有新消息。祝你旅途愉快！"};
inline constexpr SheetText PromotionText{
    "Something is always going on: events are on the garden's banner, and offers in the shop.",
    "언제나 즐길 거리가 있습니다. 이벤트는 정원의 배너에서, 혜택은 상점에서 확인하세요.",
    "いつも何かが開催中です。イベントは庭のバナー、お得な商品はショップでご確認ください。",
    "精彩不断：活动请看花园里的横幅，优惠请看商店。"};

inline constexpr SheetText Account{"Connect your account", "계정 연동", "アカウント連携", "绑定账号"};
inline constexpr SheetText WhyConnect{
    "A guest's game stays on this device. Connect it to your game account to keep it safe.",
    "게스트의 게임은 이 기기에만 남습니다. 게임 계정에 연동해 안전하게 지키세요.",
    "ゲストのデータはこの端末にしか残りません。ゲームアカウントと連携して守りましょう。",
    "游客的进度只保存在这台设备上。绑定游戏账号即可妥善保存。"};
inline constexpr SheetText Connect{"Connect", "연동하기", "連携する", "绑定"};
inline constexpr SheetText IsConnected{"Your game is connected and safe.", "게임이 계정에 연동되어 있습니다.",
                                       "データはアカウントと連携済みです。", "游戏进度已绑定账号，请放心。"};
inline constexpr SheetText IsTaken{
    "This device's game account belongs to another player. You can choose between the two in the game's settings.",
    "이 기기의 게임 계정은 다른 플레이어의 게임에 연동되어 있습니다. 게임 설정에서 선택할 수 있습니다.",
    "この端末のゲームアカウントは別のプレイヤーのデータと連携されています。ゲームの設定で選べます。",
    "这台设备的游戏账号已绑定给其他玩家。可在游戏设置中选择。"};

inline constexpr SheetText ReviewTitle{"Enjoying the game?", "게임이 마음에 드시나요?", "ゲームを楽しんでいますか？",
                                       "喜欢这款游戏吗？"};
inline constexpr SheetText ReviewText{"A rating helps others find it.", "평가를 남기면 다른 분들께 도움이 됩니다.",
                                      "評価はほかの人の参考になります。", "你的评分能帮助更多人发现它。"};
inline constexpr SheetText Later{"Not now", "나중에", "あとで", "以后再说"};
inline constexpr SheetText Rate{"I like it", "좋아요", "気に入った", "喜欢"};

inline constexpr SheetText ExitTitle{"Quit the game?", "게임을 종료할까요?", "ゲームを終了しますか？",
                                     "要退出游戏吗？"};
inline constexpr SheetText ExitText{"You can come back any time.", "언제든 다시 찾아 주세요.",
                                    "またいつでも遊びに来てください。", "欢迎随时回来。"};
inline constexpr SheetText Stay{"Stay", "계속하기", "続ける", "继续"};
inline constexpr SheetText Quit{"Quit", "종료", "終了", "退出"};

inline constexpr SheetText Achievements{"Achievements", "업적", "実績", "成就"};
inline constexpr SheetText Unlocked{"Unlocked", "달성", "達成", "已解锁"};
inline constexpr SheetText NoAchievements{"Nothing is unlocked yet.", "아직 달성한 업적이 없습니다.",
                                          "達成した実績はまだありません。", "尚未解锁任何成就。"};
inline constexpr SheetText Leaderboards{"Your best scores", "내 최고 기록", "自己ベスト", "我的最佳记录"};
inline constexpr SheetText NoScores{"There are no scores yet.", "아직 기록이 없습니다.", "記録はまだありません。",
                                    "暂无记录。"};

} // namespace SheetTexts

} // namespace game::Desktop
