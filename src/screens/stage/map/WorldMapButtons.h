/// A button for each world, with which the player changes the map.
#pragma once

#include "records/ComponentItemData.h"
#include "ui/framework/views/View.h"

namespace game {

class LocalizeText;

class WorldMapButton : public View {
    ENGINE_CLASS(WorldMapButton, View)

public:
    class ViewData : public ComponentItemData {
    public:
        static constexpr std::string_view PREFIX = "World:";

        std::string_view prefix() const override { return PREFIX; }
        /// The key in "World::7"; 0 for any other name.
        static std::int32_t ParseStringID(std::string_view name);

        std::string worldName; ///< A text's key.
        std::int32_t step = 0;
    };

    /// Names its object after the record, for the SetWorld on it.
    void SetData(const ViewData& data);
    void SetWorldName(const std::string& key);

private:
    engine::Ref<LocalizeText> worldNameText;
};

class WorldMapButtons : public View {
    ENGINE_CLASS(WorldMapButtons, View)

public:
    static constexpr const char* WORLD_MAP_BUTTON_NAME = "WorldMapButton";

protected:
    void OnViewCreate() override;
    void OnViewDestroy() override;

private:
    engine::Ref<engine::GameObject> root;

    std::vector<WorldMapButton::ViewData> items;
};

/// Has the buttons below it choose the world group that its object is named after.
class SetWorld : public engine::Component {
    ENGINE_CLASS(SetWorld, engine::Component)

public:
    void SetWorldID();

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void OnClick() { SetWorldID(); }

    std::vector<engine::Ref<engine::Button>> buttons;
};

} // namespace game
