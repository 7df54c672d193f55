/*
 * Times how long an encrypted login reply takes to fill the inventories, and what an idle frame
 * costs before and after it. LoginOfAHoarder writes the reply as JSON, and MeasureLogin compresses
 * and encrypts it once, before any clock runs. From then on, receive decodes the same bytes and
 * hands them to HttpRequest, while tidy makes the holders anew so that a login meets empty ones.
 * The empty frame has to be timed before the first login, since the last figure is there to be
 * compared with the full one.
 */
#include "assets/pools/ObjectPoolMng.h"
#include "bench/Bench.h"
#include "core/text/CompressUtil.h"
#include "engine/content/json/RecordJson.h"
#include "engine/objects/Engine.h"
#include "engine/platform/Folders.h"
#include "net/http/HttpRequest.h"
#include "net/http/PacketCodec.h"
#include "net/http/SessionManager.h"
#include "net/packets/AccountPackets.h"
#include "state/TFMng.h"
#include "state/UserInfoTF.h"
#include "state/inventory/InvenTF.h"
#include "tables/localize/StringMng.h"
#include "tests/SampleTables.h"
#include "tests/engine/platform/TemporaryFolder.h"

using namespace game;

namespace {

constexpr int MedalCount = 1000;
constexpr int ItemCount = 2000;
constexpr double Frame = 1.0 / 60;

/// Half of the medals wear equipment; three of four items are equipment with two options.
std::string LoginOfAHoarder() {
    LoginResponse login;
    login.now = 1700006400;
    login.accountInfo = std::make_shared<LoginAccountInfo>();
    login.accountInfo->userNo = UserInfoTF::usn;
    for (int number = 1; number <= MedalCount; ++number) {
        MedalInfo& medal = *login.medals.emplace_back(std::make_shared<MedalInfo>());
        medal.medalNo = number;
        medal.fennikID = 1001 + number % 12;
        medal.rank = 6;
        medal.lv = 1 + number % 40;
        // Medal n wears the item whose isn is n, if n is odd: medal 7 has eSlot 7 and item 7 has
        // equipYN set, while medal 8 has 0. The loop over the items must keep to the same rule, or
        // the reply contradicts itself.
        medal.eSlot = number % 2 == 1 ? number : 0;
        medal.skills =
            ListForms::DottedNumbers({medal.fennikID * 100 + 1, medal.fennikID * 100 + 11, medal.fennikID * 100 + 21});
        medal.fennikNick = Base64String::FromText("Medal " + std::to_string(number));
    }
    for (int number = 1; number <= ItemCount; ++number) {
        ItemInfo& item = *login.items.emplace_back(std::make_shared<ItemInfo>());
        const bool isStack = number % 4 == 0;
        item.isn = number;
        // Every fourth item is a stack. The others take turns among three kinds: number 1 gives
        // 20023, 2 gives 20033 and 3 gives 20043.
        item.itemID = isStack ? 30001 : 20013 + number % 4 * 10;
        item.qty = isStack ? 99 : 1;
        item.opt = isStack ? "" : "4011.4032";
        item.equipYN = number % 2 == 1 && number <= MedalCount;
    }
    return engine::ToJsonText(login, {.absentRecord = engine::JsonAbsentRecord::LeftOut});
}

/// As at the title: no medal or item has an object yet.
void MakeHoldersAnew() {
    TFMng::Instance().Finalization();
    ObjectPoolMng::Instance().ResetPools();
    TFMng::Instance().Initialization();
    SessionManager::Instance().Update();
}

} // namespace

void MeasureLogin() {
    const TemporaryFolder folder;
    engine::Folders::Use(engine::Folders::Below(folder.Path()));
    engine::Engine engine;
    UseSampleTables(folder.Path() + "/tables", {"sample/content/Resources"});
    StringMng::Instance().Initialization();
    SessionManager::Instance().Initialization();
    // Must be set before LoginOfAHoarder runs, which copies it into the reply's userNo.
    UserInfoTF::usn = 7;
    HTTPPacketEncoder::aesKey = "0123456789abcdef";

    HttpRequestData request;
    request.command = LoginRequest::NAME;
    const HTTPPacketEncoder encoder(request.command);
    const std::string json = LoginOfAHoarder();
    const std::string bytes = *HTTPPacketEncoder::AESEncrypt(*CompressUtil::Compress(json), encoder.Key());
    const auto receive = [&] {
        HttpRequest::Instance()->Receive(request, *HTTPPacketDecoder::DecodePacket(encoder, bytes));
        // A reply that was read only in part would look fast, so a wrong count ends the benchmark
        // instead of giving a figure.
        if (InvenTF::Medals()->medalCount() != MedalCount || InvenTF::Items()->listItems().size() != ItemCount)
            throw engine::Error("the login hasn't filled the inventories");
    };
    const auto tidy = [&] {
        MakeHoldersAnew();
        UserInfoTF::usn = 7;
        engine.RunFrame(Frame);
    };

    tidy();
    const double emptyFrame = bench::SecondsEach([&](std::size_t rounds) {
        while (rounds-- > 0)
            engine.RunFrame(Frame);
    });
    bench::Value("login of 1,000 medals and 2,000 items", "ms",
                 bench::InUnit(bench::SecondsBetweenTidying(1, receive, tidy), "ms"), {.atMost = 30});
    bench::Figure("  parsing its JSON alone", "ms", [&] { bench::Keep(engine::JsonValue::Parse(json)); });

    // Fills the holders once more after the tidying, and lets one frame pass untimed, so that what
    // the login leaves to its next frame isn't counted as idling.
    receive();
    engine.RunFrame(Frame);
    bench::Figure("frame in which the holders have nothing to do", "us", [&] { engine.RunFrame(Frame); },
                  {.atMost = 10});
    bench::Value("  the same before the login", "us", bench::InUnit(emptyFrame, "us"));
}
