/*
 * Checks what a copy takes over from its source. The class tables name the saved fields;
 * Instantiate and CopyOf carry those through vectors, shared pointers and maps, point references
 * into the copied tree at the copy, and leave references to outside objects and assets as they
 * are. The last test follows the count of AssetRef holders that is kept in an object's slot.
 */
#include "engine/classes/MapType.h"
#include "engine/objects/Asset.h"
#include "engine/objects/Instantiate.h"
#include "tests/engine/objects/Recorder.h"

using namespace engine;

namespace {

struct Entry {
    ENGINE_RECORD(Entry)

public:
    std::string m_text;
    Ref<GameObject> m_object;
    // Not in the table, so a copy gets this initial value: a source with 5 yields 0.
    int m_unsaved = 0;
};
CLASS_TABLE(Entry, FIELD(m_text), FIELD(m_object))

class Book : public DataAsset {
    ENGINE_CLASS(Book, DataAsset)

public:
    std::vector<std::shared_ptr<Entry>> m_entries;
    size_t m_counted = 0;

    // The count is derived and not saved, so it is only right if this runs after m_entries is
    // filled.
    void OnLoaded() override { m_counted = m_entries.size(); }
};
CLASS_TABLE(Book, FIELD(m_entries))

class Holder : public Component {
    ENGINE_CLASS(Holder, Component)

public:
    std::vector<Entry> m_entries;
    std::shared_ptr<Entry> m_shared;
    // Starts non-null, so a null in the copy proves that null was written over it.
    std::shared_ptr<Entry> m_none = std::make_shared<Entry>();
    OrderedMap<std::string, Ref<GameObject>> m_byName;
    AssetRef<Book> m_book;
    int m_unsaved = 1;
};
CLASS_TABLE(Holder, FIELD(m_entries), FIELD(m_shared), FIELD(m_none), FIELD(m_byName), FIELD(m_book))

using CopyTest = ObjectsTest;

TEST_F(CopyTest, SavedValuesAreTheCopysOwnAtAnyDepth) {
    const Ref<GameObject> source = new GameObject;
    const Ref<GameObject> outside = GameObject::Make("outside");
    const Ref<Holder> holder = source->AddComponent<Holder>();
    const Ref<Book> book = new Book;
    holder->m_entries = {{"inside", source, 5}, {"outside", outside, 5}};
    holder->m_shared = std::make_shared<Entry>(Entry{"shared", source, 5});
    holder->m_none = nullptr;
    // "b" goes in before "a", so a map that sorted its keys would fail the check on begin().
    holder->m_byName = {{"b", source}, {"a", outside}};
    holder->m_book = book;
    holder->m_unsaved = 2;

    const Ref<GameObject> copy = Instantiate(source);
    const Ref<Holder> copied = copy->GetComponent<Holder>();
    ASSERT_EQ(copied->m_entries.size(), 2u);
    EXPECT_EQ(copied->m_entries[0].m_text, "inside");
    EXPECT_EQ(copied->m_entries[0].m_object, copy);
    EXPECT_EQ(copied->m_entries[0].m_unsaved, 0);
    EXPECT_EQ(copied->m_entries[1].m_object, outside);
    EXPECT_NE(copied->m_shared, holder->m_shared);
    EXPECT_EQ(copied->m_shared->m_object, copy);
    EXPECT_EQ(copied->m_none, nullptr);
    EXPECT_EQ(copied->m_byName.begin().key(), "b");
    EXPECT_EQ(copied->m_byName["b"], copy);
    EXPECT_EQ(copied->m_byName["a"], outside);
    EXPECT_EQ(copied->m_book, book);
    EXPECT_EQ(copied->m_unsaved, 1);
}

TEST_F(CopyTest, ADataAssetsReaderGetsItsOwn) {
    const Ref<Book> book = new Book;
    book->SetName("Book");
    book->m_entries = {std::make_shared<Entry>(Entry{"first", nullptr, 0})};
    const Ref<DataAsset> copy = CopyOf(*book);
    ASSERT_TRUE(copy->As<Book>());
    EXPECT_EQ(copy->Name(), "Book");
    EXPECT_EQ(copy->As<Book>()->m_counted, 1u);
    copy->As<Book>()->m_entries[0]->m_text = "changed";
    EXPECT_EQ(book->m_entries[0]->m_text, "first");
}

TEST_F(CopyTest, AssetReferencesCountWhoHoldsTheAsset) {
    const Ref<Book> book = new Book;
    const auto holds = [&] { return detail::g_objectSlots[book.Slot()].holds; };
    {
        AssetRef<Book> one = book;
        AssetRef<Book> two = one;
        // The move takes over the hold of one and doesn't add a third, hence 2.
        AssetRef<Book> moved = std::move(one);
        EXPECT_EQ(holds(), 2u);
        two = nullptr;
        // With two let go, moved alone holds: 1, plus 3 in the vector is 4, less the erased one is
        // 3.
        std::vector<AssetRef<Book>> many(3, moved);
        many.erase(many.begin());
        EXPECT_EQ(holds(), 3u);
    }
    EXPECT_EQ(holds(), 0u);
    AssetRef<Book> late = book;
    // late is still a holder of the destroyed book; when it lets go, the count of the new object
    // in that slot must stay as it is.
    DestroyNow(book);
    const Ref<Book> next = new Book; // in the same slot
    late = nullptr;
    EXPECT_EQ(detail::g_objectSlots[next.Slot()].holds, 0u);
}

} // namespace
