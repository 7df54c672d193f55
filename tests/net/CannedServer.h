/// Stands in for the network in a test with a running engine: shows what was posted and delivers the test's replies
/// through the real error check, listeners and callbacks.
///
///     CannedServer server;
///     const auto shop = MakeHolder<ShopTF>();
///     server.Deliver("Login", R"({"accountInfo": {"gold": 5}})");
///     shop->RequestGoodsList(true);
///     EXPECT_EQ(server.Commands(), std::vector<std::string>{"GetGoodsList"});
///     server.Reply(R"({"goods": []})");
#pragma once

#include "net/http/HttpRequest.h"
#include "net/http/SessionManager.h"
#include "screens/title/ServerErrors.h"
#include "state/Holder.h"
#include "state/TFMng.h"

#include <gtest/gtest.h>

class CannedServer {
public:
    CannedServer() {
        game::SessionManager::SetErrorCheck(&game::ServerErrors::CheckHttpPacketError);
        game::SessionManager::Instance().Initialization();
        game::HttpRequest::Instance()->SetEnabled(false);
    }
    ~CannedServer() { game::SessionManager::Instance().Finalization(); }

    /// The requests that wait for a reply, the oldest first.
    std::deque<game::HttpRequestData>& Posted() const { return game::HttpRequest::Instance()->packetQueue(); }
    std::vector<std::string> Commands() const {
        std::vector<std::string> commands;
        for (const game::HttpRequestData& request : Posted())
            commands.push_back(request.command);
        return commands;
    }
    /// The newest request's own members as compact JSON, without the four that every request has.
    std::string LastBody() const {
        if (Posted().empty()) return "nothing was posted";
        engine::JsonValue body = Posted().back().jsonDatas;
        for (const char* name : {"command", "sessID", "userNo", "cKey"})
            body.Remove(name);
        return body.ToText();
    }

    /// Answers the oldest request. "err" is 0 unless the text says otherwise.
    void Reply(std::string_view json = "{}") {
        ASSERT_FALSE(Posted().empty()) << "no request waits for a reply";
        const game::HttpRequestData request = std::move(Posted().front());
        Posted().pop_front();
        Answer(request, json);
    }
    /// Answers the oldest request with an error code.
    void Refuse(const std::string& code) { Reply(R"({"err": 1, "desc": ")" + code + "\"}"); }
    /// Hands the listeners a reply that nobody asked for.
    void Deliver(std::string command, std::string_view json = "{}") {
        game::HttpRequestData request;
        request.command = std::move(command);
        Answer(request, json);
    }

private:
    static void Answer(const game::HttpRequestData& request, std::string_view text) {
        std::string problem;
        std::optional<engine::JsonValue> json = engine::JsonValue::Parse(text, &problem);
        ASSERT_TRUE(json) << problem;
        if (!json->Find("err")) (*json)["err"] = 0;
        game::SessionManager::Instance().Update(); // as the frames would that a reply takes
        game::HttpRequest::Instance()->Receive(request, json->ToText());
    }
};

/// Registers one holder, for tests that don't need them all.
template <class T>
engine::Ref<T> MakeHolder() {
    game::TFMng::Instance().CreateTF<T>(true);
    return game::FindHolder<T>();
}
