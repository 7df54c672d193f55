/*
 * Checks JSON values on their own and the conversion of records to JSON and back, which goes by
 * the fields and properties in their class tables. The records cover a base class, optional and
 * shared members, lists, maps, enums and rows of numbers. Most tests compare whole texts, so the
 * order of members and the exact form of numbers count as much as the values.
 */
#include "engine/content/json/RecordJson.h"
#include "tests/engine/content/ContentFixture.h"

namespace engine {

namespace {

struct Header {
    ENGINE_RECORD(Header)
    std::string command = "Login";
    int64_t cKey = 0;
    bool hideIndicator = false;
};
// The mark belongs to hideIndicator and keeps it out of the written text. Reading still accepts
// it, as a later test shows.
CLASS_TABLE(Header, FIELD(command), FIELD(cKey), FIELD(hideIndicator), MARK("NonJsonMember", nullptr, 0, 0))

struct Reply : Header {
    ENGINE_DERIVED_RECORD(Reply, Header)
    std::optional<std::string> m_Note;
    Size m_Size = Size::Large;
    std::vector<Price> m_Prices;
    std::shared_ptr<Price> m_Bonus;
    OrderedMap<std::string, std::string> m_Message;
    float m_Speed = 0.1f;

    int32_t GoodsId() const { return m_goodsId; }
    void SetGoodsId(int32_t id) { m_goodsId = id; }
    int32_t m_goodsId = 0;
};
// m_goodsId is reachable only through the property GoodsId: the default writing leaves it out, but
// reading sets it. The former name lets "note" fill m_Note.
CLASS_TABLE(Reply, FIELD(m_Note), FORMER_NAME("note"), FIELD(m_Size), FIELD(m_Prices), FIELD(m_Bonus), FIELD(m_Message),
            FIELD(m_Speed), PROPERTY(GoodsId, SetGoodsId))

struct Spot {
    ENGINE_RECORD(Spot)
    uint64_t m_number = 0;
    Vector3 m_place;
    Color m_color;
    Rect m_area;
};
CLASS_TABLE(Spot, FIELD(m_number), FIELD(m_place), FIELD(m_color), FIELD(m_area))

TEST(JsonTest, ValuesKeepOrderAndExactNumbers) {
    // The first number is 2^53 + 1, which a double cannot hold, and the one in the list is the
    // largest uint64. 3.0 must not shrink to 3.
    constexpr const char* Text =
        R"({"z":9007199254740993,"a":[1.5,-0.25,18446744073709551615,true,null,{},[]],"text":"\"\\\n/한","z2":3.0})";
    std::optional<JsonValue> json = JsonValue::Parse(Text);
    ASSERT_TRUE(json);
    EXPECT_EQ(json->ToText(), Text);

    JsonValue copy = *json;
    // A key that exists keeps its place when assigned. A new one goes to the end, and indexing
    // into it makes it an object.
    copy["z"] = "replaced in place";
    copy.Remove("a");
    copy["new"]["inner"] = 0.1f;
    EXPECT_EQ(copy.ToText(), R"({"z":"replaced in place","text":"\"\\\n/한","z2":3.0,"new":{"inner":0.1}})");
    EXPECT_EQ(json->ToText(), Text);

    std::string problem;
    EXPECT_FALSE(JsonValue::Parse("{\"a\":1,}", &problem));
    EXPECT_FALSE(problem.empty());
    EXPECT_FALSE(JsonValue::Parse(""));
    EXPECT_FALSE(JsonValue::Parse("{} x"));
    // A million open brackets must come back as a failed parse and not exhaust the stack.
    EXPECT_FALSE(JsonValue::Parse(std::string(1000000, '[')));
}

TEST(JsonTest, RecordsAreWrittenInOrderAndReadBack) {
    Reply reply;
    reply.cKey = 638448912012345671;
    reply.m_Prices = {{2, "x", nullptr}};
    reply.m_Message["ko-kr"] = "점검";
    const std::string text = ToJsonText(reply);
    // The base's fields come first. An enum is written as its number, and an absent text or
    // pointer as null.
    EXPECT_EQ(text, R"({"command":"Login","cKey":638448912012345671,"m_Note":null,"m_Size":200,)"
                    R"("m_Prices":[{"m_count":2,"m_note":"x","m_next":null}],"m_Bonus":null,)"
                    R"("m_Message":{"ko-kr":"점검"},"m_Speed":0.1})");
    Reply read;
    EXPECT_TRUE(FromJsonText(text, read));
    EXPECT_EQ(ToJsonText(read), text);

    // With these options m_Size is called "size" while cKey stays as it is, and an absent text
    // becomes "" in place of null.
    const JsonOptions properties{.names = JsonNames::OfProperties, .absentText = JsonAbsentText::Empty};
    EXPECT_NE(ToJsonText(reply, properties).find(R"("cKey":638448912012345671,"note":"","size":200,"prices":)"),
              std::string::npos);
    EXPECT_EQ(ToJsonText(std::vector<int32_t>{101, 205}), "[101,205]");
}

TEST(JsonTest, RowsOfNumbersGoByTheirNames) {
    const Spot spot{18446744073709551615u, {1, 2.5f, -3}, {1, 0, 0.5f, 1}, {4, 5, 6, 7}};
    const std::string text = ToJsonText(spot);
    EXPECT_EQ(text, R"({"m_number":18446744073709551615,"m_place":{"x":1.0,"y":2.5,"z":-3.0},)"
                    R"("m_color":{"r":1.0,"g":0.0,"b":0.5,"a":1.0},)"
                    R"("m_area":{"x":4.0,"y":5.0,"width":6.0,"height":7.0}})");
    Spot read;
    EXPECT_TRUE(FromJsonText(text, read));
    EXPECT_EQ(ToJsonText(read), text);
    // Only what the text names is changed: y becomes 9, while x and z keep 1 and -3 from the read
    // before.
    EXPECT_TRUE(FromJsonText(R"({"m_number":7,"m_place":{"y":9}})", read));
    EXPECT_EQ(std::pair(read.m_number, read.m_place), std::pair(uint64_t{7}, Vector3(1, 9, -3)));
    EXPECT_EQ(FromJsonText(R"({"m_number":-1})", read).problem, "m_number: -1 is no uint64");
}

TEST(JsonTest, ReadingSkipsWhatIsUnknownAndFailsWhole) {
    Reply reply;
    // Three rows are there beforehand to show that a list is replaced, not added to: one is left
    // after reading.
    reply.m_Prices.resize(3);
    EXPECT_TRUE(FromJsonText(
        R"({"err":0,"hideIndicator":true,"note":"old name","m_Size":"Small","m_Prices":[{"m_next":{}}],"GoodsId":7})",
        reply));
    EXPECT_EQ(reply.command, "Login");
    EXPECT_TRUE(reply.hideIndicator);
    EXPECT_EQ(reply.m_Note, "old name");
    // An enum may be given by name as well as by number.
    EXPECT_EQ(reply.m_Size, Size::Small);
    ASSERT_EQ(reply.m_Prices.size(), 1u);
    // The empty object still makes a Price, with its default count of 1.
    EXPECT_EQ(reply.m_Prices[0].m_next->m_count, 1);
    EXPECT_EQ(reply.m_goodsId, 7);

    const struct {
        const char* text;
        const char* problem;
    } Cases[] = {
        {R"({"command":"Logout","m_Prices":[{},{"m_count":12.5}]})", "m_Prices[1].m_count: 12.5 is no int"},
        {R"({"command":"Logout","m_Prices":[{"m_next":{"m_count":3000000000}}]})",
         "m_Prices[0].m_next.m_count: 3000000000 is no int"},
        {R"({"command":"Logout","cKey":"1"})", "cKey: \"1\" is no int64"},
        {R"({"command":"Logout","m_Size":"Huge"})", "m_Size: \"Huge\" is no Size"},
        {R"({"command":"Logout","m_Message":[]})", "m_Message: a list is no object"},
        {R"({"command":null,"cKey":null})", "cKey: null is no int64"},
        {"[]", "a list is no object"},
    };
    // Each object here gives a command before the member that fails. The command must stay
    // "Login", so nothing is stored unless the whole text can be read. The problem begins with the
    // path to the member, such as m_Prices[1].m_count for the second row; a text of the wrong kind
    // altogether has no path.
    for (const auto& [text, problem] : Cases) {
        EXPECT_EQ(FromJsonText(text, reply).problem, problem);
        EXPECT_EQ(reply.command, "Login");
    }
    // This option lets a number serve as text and a text as a number, even after a blank. The
    // cases above show a quoted cKey being refused without it.
    EXPECT_TRUE(FromJsonText(R"({"command":12,"cKey":" 638448912012345671","hideIndicator":"False"})", reply,
                             {.kinds = JsonKinds::TextFormsToo}));
    EXPECT_EQ(reply.command, "12");
    EXPECT_EQ(reply.cKey, 638448912012345671);
}

} // namespace

} // namespace engine
