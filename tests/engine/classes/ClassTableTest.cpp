/*
 * Checks the class and enum tables with a small family of records: a base, two levels derived from
 * it, and one that claims a name already taken. Macros at namespace scope fill the tables; the
 * tests look up fields, methods, properties and marks in them and use what they find on real
 * objects through untyped pointers. Arguments travel as an array of addresses and a result is
 * written to an address, so the types on both sides have to agree. Lookups start at a record's own
 * Class(), while finding a class by name needs the shared registry to be filled first.
 */
#include "engine/classes/ClassTable.h"
#include "engine/classes/EnumTable.h"

#include <gtest/gtest.h>

using namespace engine;

// Summer follows Spring and is therefore 2, the same as Warm. The enum test needs this shared
// value to show which of the two names is given back.
enum class Season : int8_t { None = -1, Spring = 1, Summer, Warm = 2 };
ENGINE_ENUM(Season)
ENUM_TABLE(Season, MEMBER(None), MEMBER(Spring), MEMBER(Summer), MEMBER(Warm))

namespace {

struct Plant {
    ENGINE_RECORD(Plant)

public:
    int32_t m_height = 3;
    std::string m_name;

    void Water() { ++m_height; }
    int32_t Water(int32_t litres) { return m_height += litres; }
    int32_t height() const { return m_height; }
    void SetHeight(int32_t height) { m_height = height; }
    void Take(std::string name, std::string& former) { former = std::exchange(m_name, std::move(name)); }

private:
    Season m_season = Season::Spring;
};
// The order of entries matters: a mark or former name belongs to the member before it. "Shown"
// stands before the first member and so marks the class itself, while "m_size" and "Column" belong
// to m_height. OVERLOAD names the result type first and then the parameter types.
CLASS_TABLE(Plant, MARK("Shown", "plants", 2, 0), FIELD(m_height), FORMER_NAME("m_size"), MARK("Column", "h", 0, 7),
            FIELD(m_name), FIELD(m_season), OVERLOAD(Water, void), OVERLOAD(Water, int32_t, int32_t), METHOD(Take),
            PROPERTY(height, SetHeight))

struct Tree : Plant {
    ENGINE_DERIVED_RECORD(Tree, Plant)

public:
    float m_height = 0.5f; // another field of the same name
    static inline int32_t s_count = 0;
    static int32_t count() { return s_count; }
    static void SetCount(int32_t count) { s_count = count; }
    // In C++ this hides both Water methods of the base, yet a lookup in Tree's table still reaches
    // all three by their parameter types.
    void Water(float litres) noexcept { m_height += litres; }
};
// m_height is listed both as a field and as a property, so both kinds of lookup find it. The
// property rain has no getter and writes through Water, which adds to the height instead of
// replacing it.
CLASS_TABLE_NAMED("Garden.Tree", Tree, FIELD(m_height), PROPERTY(count, SetCount), WRITE_ONLY_PROPERTY(rain, Water),
                  MARK("Wet", "", 0, 0), VARIABLE_PROPERTY(s_count), VARIABLE_PROPERTY(m_height), METHOD(Water))

struct Bush : Tree {
    ENGINE_DERIVED_RECORD(Bush, Tree)
    explicit Bush(int) {}
};
CLASS_TABLE(Bush)

struct SecondPlant {
    ENGINE_RECORD(SecondPlant)
};
// The name clashes with the first record's on purpose, for the registration test.
CLASS_TABLE_NAMED("Plant", SecondPlant)

template <class Result = int32_t, class... Arguments>
Result CallBy(const Member* method, void* self, const Arguments&... arguments) {
    // The closing nullptr keeps the array from having no elements when there are no arguments.
    // Result must be the method's exact result type, since only its bare address is passed on.
    const void* const values[] = {&arguments..., nullptr};
    Result result{};
    method->call(self, values, &result);
    return result;
}

TEST(ClassTableTest, FieldsStandBaseFirstInTheirOrder) {
    std::string order;
    for (const Member* field : Tree::Class().Fields())
        order += std::string(field->name) + ":" + field->type->name + " ";
    EXPECT_EQ(order, "m_height:int m_name:text m_season:enumeration m_height:float ");
    Tree tree;
    // Both classes have an m_height; the derived one wins, so this reads the float 0.5 and not the
    // base's int 3.
    EXPECT_EQ(*static_cast<float*>(Tree::Class().FindField("m_height")->In(&tree)), 0.5f);
    EXPECT_EQ(Plant::Class().FindField("m_size"), Plant::Class().FindField("m_height"));
    EXPECT_EQ(Plant::Class().FindField("m_colour"), nullptr);
    EXPECT_EQ(&Plant::Class().FindField("m_season")->type->enumeration(), &EnumTableOf(Season()));
}

TEST(ClassTableTest, MethodsAreFoundByNameAndTypes) {
    Tree tree;
    const auto water = [](auto... arguments) {
        // The span's length leaves out the closing nullptr, which is there only so that the array
        // is never empty.
        const ValueType* const types[] = {TypeOf<decltype(arguments)>()..., nullptr};
        return Tree::Class().FindMethod("Water", std::span(types, sizeof...(arguments)));
    };
    water()->call(&tree, nullptr, nullptr);
    // The height starts at 3, the call without arguments makes it 4, and 5 more give 9.
    EXPECT_EQ(CallBy(water(int32_t()), &tree, int32_t{5}), 9);
    // The argument is the tree's own height, so 0.5 is added to 0.5.
    water(float())->call(&tree, std::array<const void*, 1>{&tree.m_height}.data(), nullptr);
    EXPECT_EQ(tree.m_height, 1.0f);
    EXPECT_EQ(water(std::string()), nullptr);
    // Without types the name alone decides, and the derived class's method comes before those of
    // the base.
    EXPECT_EQ(Tree::Class().FindMethod("Water"), water(float()));

    // A value is copied from the caller's, a reference is written to.
    const std::string given = "a name that is longer than a short one";
    std::string former = "none";
    const void* const values[] = {&given, &former};
    Tree::Class().FindMethod("Take")->call(&tree, values, nullptr);
    EXPECT_EQ(given, tree.m_name);
    // m_name was still empty before the call, so "none" is overwritten with an empty text.
    EXPECT_EQ(former, "");
}

TEST(ClassTableTest, PropertiesReadAndWriteTheClassToo) {
    Plant plant;
    const Member* height = Tree::Class().FindProperty("height");
    const int32_t value = 12;
    const void* const values[] = {&value};
    // The property was found through Tree but belongs to the base, so a plain Plant will do as the
    // object.
    height->set(&plant, values, nullptr);
    EXPECT_EQ(CallBy(height, &plant), 12);
    EXPECT_FALSE(height->isStatic);
    const Member* count = Tree::Class().FindProperty("count");
    EXPECT_TRUE(count->isStatic);
    // A static property needs no object. The count keeps its 12 after this test, so a later test
    // must set its own value before it reads one.
    count->set(nullptr, values, nullptr);
    EXPECT_EQ(CallBy(count, nullptr), 12);
}

TEST(ClassTableTest, PropertiesMayBeWriteOnlyOrPlainVariables) {
    const ClassTable& table = Bush::Class();
    Bush bush(0);
    const Member& rain = *table.FindProperty("rain");
    const float litres = 2.0f;
    const void* const values[] = {&litres};
    // The setter is Water, so 2.0 is added to 0.5; the read below therefore gives 2.5.
    rain.set(&bush, values, nullptr);
    EXPECT_FALSE(rain.call);
    EXPECT_EQ(rain.type, TypeOf<float>());
    EXPECT_EQ(table.DeclaringClass(rain), &Tree::Class());
    EXPECT_TRUE(table.HasMark(rain, "Wet"));

    const Member& height = *table.FindProperty("m_height");
    float read = 0.0f;
    height.call(&bush, nullptr, &read);
    EXPECT_EQ(read, 2.5f);
    // A property over a plain variable assigns: 2.5 becomes 2.0, not 4.5.
    height.set(&bush, values, nullptr);
    EXPECT_EQ(bush.m_height, 2.0f);
    EXPECT_FALSE(table.HasMark(height, "Wet"));

    Tree::s_count = 3;
    EXPECT_TRUE(table.FindProperty("s_count")->isStatic);
    EXPECT_EQ(CallBy(table.FindProperty("s_count"), nullptr), 3);
}

TEST(ClassTableTest, MarksBelongToTheMemberBeforeThem) {
    std::string found;
    const auto note = [&](const Member& mark) {
        // Number and sequence are added to show both in one figure: "Shown" gives 2 + 0 and
        // "Column" gives 0 + 7.
        found += mark.text + std::to_string(mark.number + mark.sequence) + " ";
    };
    const ClassTable& plant = Plant::Class();
    // A null member asks for the marks of the class itself.
    plant.ForEachMark(nullptr, "Shown", note);
    plant.ForEachMark(plant.FindField("m_height"), "Column", note);
    plant.ForEachMark(plant.FindField("m_name"), "Column", note);
    EXPECT_EQ(found, "plants2 h7 ");
    // Marks of a class are also found from a derived class; "Column" sits on a member and so does
    // not count as the class's.
    EXPECT_TRUE(Tree::Class().HasMark("Shown"));
    EXPECT_FALSE(Tree::Class().HasMark("Column"));
}

TEST(ClassTableTest, TheFirstClassOfANameStays) {
    const ClassTable* const tables[] = {&Plant::Class(), &Tree::Class(), &SecondPlant::Class(), &Bush::Class()};
    Classes::Register(tables);
    // Registering the same tables again must change nothing: the list of derived classes below
    // still has each of them once.
    Classes::Register(tables);
    EXPECT_EQ(Classes::Find("Plant"), &Plant::Class());
    EXPECT_EQ(Classes::Find("Tree"), nullptr);
    EXPECT_EQ(Classes::DerivedFrom(Plant::Class()), (std::vector{&Tree::Class(), &Bush::Class()}));

    const ClassTable* tree = Classes::Find("Garden.Tree");
    // The object comes back untyped and belongs to the caller, who hands it to destroy of the same
    // table.
    void* made = tree->make();
    EXPECT_EQ(static_cast<Tree*>(made)->m_height, 0.5f);
    tree->destroy(made);
    EXPECT_EQ(Bush::Class().make, nullptr); // takes an argument
}

TEST(EnumTableTest, NamesAndValuesFindEachOther) {
    EXPECT_EQ(EnumText(Season::None), "None");
    EXPECT_EQ(EnumText(Season::Warm), "Summer"); // the first of a value
    // A value without a name is written as its number.
    EXPECT_EQ(EnumText(static_cast<Season>(9)), "9");
    EXPECT_EQ(EnumFromText<Season>("Warm"), Season::Summer);
    EXPECT_EQ(EnumFromText<Season>("warm"), std::nullopt);
}

} // namespace
