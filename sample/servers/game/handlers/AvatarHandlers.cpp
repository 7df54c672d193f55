// Dressing the avatar, and buying what it may wear.

#include "net/packets/ProfilePackets.h"
#include "records/UserPartsData.h"
#include "sample/servers/game/Handlers.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/PartsAndConfigRows.h"

namespace standin {

namespace {

using game::UserPartsData;
using game::TableEnum::Parts;

/// Saves the outfit, and takes the price of each part that is new in it. Only cap and glasses can be left off.
void Wear(Call& call, const UserPartsData& outfit) {
    const auto before = UserPartsData::FromText(call.account().info.avatarInfo);
    for (const Parts kind :
         {Parts::Hair, Parts::Face, Parts::Top, Parts::Bottom, Parts::Shoes, Parts::Cap, Parts::Glasses}) {
        const std::int32_t partsID = outfit.GetPartsID(kind);
        if (partsID == 0 && (kind == Parts::Cap || kind == Parts::Glasses)) continue;
        if (partsID != 0 && partsID == before.GetPartsID(kind)) continue;
        const auto& part = call.RowOf<game::THPartsTable>(partsID);
        Require(part.parts == kind && part.playerCharID == outfit.charID);
        Require(call.account().Owns(partsID), Code::NotOwned);
        if (part.priceType != 0) call.Pay(game::WealthType(part.priceType), part.priceValue);
    }
    call.account().info.avatarInfo = outfit.ToString();
}

void ChangeUserCharacter(Call& call, const game::ChangeUserCharacterRequest& request,
                         game::ChangeUserCharacterResponse& reply) {
    Require(request.charID == UserPartsData::FromText(call.account().info.avatarInfo).charID);
    Wear(call, {request.charID, request.hair, request.eye, request.top, request.bottom, request.shoes, request.hat,
                request.glasses});
    reply.characterInfo = call.account().info.avatarInfo;
}

/// The avatar keeps on what it has bought, at no further price.
void UnlockUserCharParts(Call& call, const game::UnlockUserCharPartsRequest& request,
                         game::UnlockUserCharPartsResponse& reply) {
    const auto& part = call.RowOf<game::THPartsTable>(request.partsID);
    Require(part.unlockType == game::TableEnum::unlockType::GOODS && part.playerCharID == request.charID);
    Require(!call.account().Owns(part.key));
    call.Pay(game::WealthType(part.unlockValue1), part.unlockValue2);
    call.Grant(call.RowOf<game::THItemList>(part.key).itemType, part.key, 1);
    reply.item = std::make_shared<game::ItemInfo>(call.account().items.back());
    auto outfit = UserPartsData::FromText(call.account().info.avatarInfo);
    if (outfit.charID == part.playerCharID) outfit.SetParts(part.parts, part.key);
    reply.characterInfo = call.account().info.avatarInfo = outfit.ToString();
}

} // namespace

void AddAvatarHandlers(Handlers& handlers) {
    handlers.Add(ChangeUserCharacter);
    handlers.Add(UnlockUserCharParts);
}

} // namespace standin
