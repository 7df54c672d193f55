/// Classes with fields of every kind, and an engine with content files of the test's own.
#pragma once

#include "engine/base/ErrorWatch.h"
#include "engine/base/Log.h"
#include "engine/classes/EnumTable.h"
#include "engine/classes/MapType.h"
#include "engine/content/Resources.h"
#include "engine/objects/BoundEvent.h"
#include "engine/objects/Engine.h"
#include "tests/engine/platform/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace engine {

enum class Size : uint8_t { Small, Large = 200 };
ENGINE_ENUM(Size)

struct Price {
    ENGINE_RECORD(Price)
    int32_t m_count = 1;
    std::optional<std::string> m_note;
    std::shared_ptr<Price> m_next;
};

class Table : public DataAsset {
    ENGINE_CLASS(Table, DataAsset)

public:
    std::vector<Price> m_rows;
    AssetRef<Table> m_other;
    size_t m_loadedRows = 0; // of the other, as it stood in the loading step

    void OnLoaded() override { m_loadedRows = m_other ? m_other->m_rows.size() : 0; }
};

class Label : public Component {
    ENGINE_CLASS(Label, Component)

public:
    std::string m_text = "none";
    Color m_color = Color::White();
    BoundEvent<> m_onTap;

    void Show(int32_t number) { m_shown = std::to_string(number); }
    void ShowSize(Size size) { m_shown = EnumText(size); }
    void ShowNothing() { m_shown = "nothing"; }
    void ShowTable(const Ref<Table>& table) { m_shown = std::to_string(table->m_rows.size()) + " rows"; }
    std::string m_shown;
};

class Sample : public Component {
    ENGINE_CLASS(Sample, Component)

public:
    bool m_flag = false;
    int8_t m_byte = 0;
    uint64_t m_large = 0;
    int64_t m_ticks = 0;
    float m_speed = 0.5f;
    double m_exact = 0;
    std::string m_text;
    std::optional<std::string> m_note = "unset";
    Size m_size = Size::Small;
    Vector3 m_offset{1, 2, 3};
    Quaternion m_turn;
    Color m_color = Color::White();
    Curve m_curve;
    Price m_price;
    std::shared_ptr<Price> m_bonus;
    std::vector<std::vector<int32_t>> m_grid;
    OrderedMap<std::string, Price> m_prices;
    Ref<GameObject> m_object;
    std::vector<Ref<Label>> m_labels;
    AssetRef<Table> m_table;
    Ref<Sample> m_template;
};

class ContentTest : public testing::Test {
protected:
    ContentTest();
    ~ContentTest() override;

    /// Writes a file of the built-in content.
    void Write(const std::string& path, const std::string& text);
    std::vector<std::string> TakeProblems() { return std::exchange(m_problems, {}); }
    /// Frames until the load is done.
    void Finish(AsyncOperation& load);

    TemporaryFolder m_folder;
    Engine m_engine;

private:
    std::vector<std::string> m_problems; // warnings and errors in the log
    Log::ListenerToken m_listener;
    ErrorWatch m_judgedHere; // so the tests' main leaves the errors to this fixture
};

} // namespace engine
