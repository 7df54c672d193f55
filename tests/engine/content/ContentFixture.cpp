/*
 * Fills the tables of the fixture's sample classes and gives each test an engine whose content is
 * a temporary folder. The constructor registers the classes and starts to collect log lines above
 * the plain kind; the destructor stops that and fails the test if some were not taken.
 */
#include "tests/engine/content/ContentFixture.h"

#include <thread>

namespace engine {

ENUM_TABLE(Size, MEMBER(Small), MEMBER(Large))
CLASS_TABLE(Price, FIELD(m_count), FIELD(m_note), FIELD(m_next))
CLASS_TABLE(Table, FIELD(m_rows), FIELD(m_other))
CLASS_TABLE(Label, FIELD(m_text), FORMER_NAME("text"), FIELD(m_color), FIELD(m_onTap), METHOD(Show), METHOD(ShowSize),
            METHOD(ShowNothing), METHOD(ShowTable))
CLASS_TABLE(Sample, FIELD(m_flag), FIELD(m_byte), FIELD(m_large), FIELD(m_ticks), FIELD(m_speed), FIELD(m_exact),
            FIELD(m_text), FIELD(m_note), FIELD(m_size), FIELD(m_offset), FIELD(m_turn), FIELD(m_color), FIELD(m_curve),
            FIELD(m_price), FIELD(m_bonus), FIELD(m_grid), FIELD(m_prices), FIELD(m_object), FIELD(m_labels),
            FIELD(m_table), FIELD(m_template))

ContentTest::ContentTest() {
    static const ClassTable* const classes[] = {&Component::Class(), &DataAsset::Class(), &Table::Class(),
                                                &Label::Class(), &Sample::Class()};
    Classes::Register(classes);
    m_listener = Log::AddListener(Log::Delivery::AnyThread, [this](const LogLine& line) {
        if (line.type != LogType::Log) m_problems.push_back(line.message);
    });
    Resources::SetFolders({m_folder.Path()});
}

ContentTest::~ContentTest() {
    Log::RemoveListener(m_listener);
    // TakeProblems empties the list, so only problems that the test did not expect are left here.
    EXPECT_EQ(m_problems, std::vector<std::string>());
}

void ContentTest::Write(const std::string& path, const std::string& text) {
    m_folder.Write(path, text);
    Resources::SetFolders({m_folder.Path()});
}

void ContentTest::Finish(AsyncOperation& load) {
    // The limit turns a load that never ends into a failed test. With a pause of 1 ms a frame,
    // that takes at least five seconds.
    for (int frame = 0; load.keepWaiting() && frame < 5000; ++frame) {
        m_engine.RunFrame();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_FALSE(load.keepWaiting());
}

} // namespace engine
