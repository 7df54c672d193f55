/// What the game server does for each command. A feature is one file in "handlers", which the build finds by itself:
/// ShopHandlers.cpp defines AddShopHandlers.
///
///     void BuyGoods(Call& call, const BuyGoodsRequest& request, BuyGoodsResponse& reply) {
///         const THShop& goods = call.RowOf<THShop>(request.goodsID);
///         call.Pay(WealthType::Gold, goods.price);
///         call.Grant(goods.itemType, goods.itemID, 1);
///         call.Own<Purchases>().ids.push_back(goods.key);
///     }
///
///     void AddShopHandlers(Handlers& handlers) {
///         handlers.Add(BuyGoods);
///         handlers.Add(TellPurchases); // takes a LoginRequest
///     }
#pragma once

#include "net/http/HttpPackets.h"
#include "sample/servers/game/Call.h"

#include <functional>

namespace standin {

class Handlers {
public:
    /// Has the handlers of all features.
    Handlers();

    /// A command may have several handlers, as the login has. Each adds to the one reply those members of its own that
    /// no longer have their initial value.
    template <class Request, class Response>
    void Add(void (*handler)(Call&, const Request&, Response&)) {
        m_handlers.emplace(Request::NAME,
                           [handler](Call& call, const engine::JsonValue& body, engine::JsonValue& reply) {
                               Request request;
                               ReadRequest(body, Request::Class(), &request);
                               Response response;
                               handler(call, request, response);
                               AddToReply(RecordToJson(response), RecordToJson(Response()), reply);
                           });
    }

    bool Knows(const std::string& command) const { return m_handlers.contains(command); }
    /// The reply of all the command's handlers. Raises their Refusal.
    engine::JsonValue Run(const std::string& command, Call& call, const engine::JsonValue& body) const;

private:
    using Handler = std::function<void(Call&, const engine::JsonValue& body, engine::JsonValue& reply)>;

    static void ReadRequest(const engine::JsonValue& body, const engine::ClassTable& requestClass, void* request);
    static void AddToReply(const engine::JsonValue& members, const engine::JsonValue& untouched,
                           engine::JsonValue& reply);

    std::multimap<std::string, Handler> m_handlers;
};

} // namespace standin
