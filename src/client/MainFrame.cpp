#include "client/MainFrame.h"

#include "assets/loader/ResMng.h"
#include "assets/pools/ObjectPoolMng.h"
#include "battle/abilities/AbilityTable.h"
#include "battle/actions/ActionCoreMng.h"
#include "battle/actions/motion/RootMotionMng.h"
#include "camera/movies/MoviePlayerMng.h"
#include "core/config/Config.h"
#include "core/log/Debug.h"
#include "core/prefs/GameOption.h"
#include "core/sound/SoundMng.h"
#include "effects/environment/CharacterLighting.h"
#include "engine/input/Input.h"
#include "engine/objects/Scenes.h"
#include "logs/MarketingLogManager.h"
#include "logs/ZTLogManager.h"
#include "net/http/UriMapper.h"
#include "sdk/kits/PushManager.h"
#include "state/TFMng.h"
#include "tables/GTableMng.h"
#include "tables/localize/LocalizationManager.h"
#include "tables/localize/StringMng.h"
#include "triggers/engine/core/TriggerSystem.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "ui/components/newmark/NewMarkEventManager.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/ToastManager.h"

namespace game {

ENUM_TABLE(MainFrame::InitializeType, MEMBER(None), MEMBER(Sync), MEMBER(Async))
CLASS_TABLE(MainFrame, FIELD(initializeType), FIELD(initializeForRemote))

void MainFrame::OnCreate() {
    if (s_instance) {
        engine::DestroyNow(&Owner());
        return;
    }
    s_instance = this;
    m_isAccepted = true;
    GameOption::Instance().LoadSetting();
    Config::Instance().Initialization();
    Debug::LoadSetting(); // there may never be a downloaded configuration to do it
    if (s_startupSceneName.empty()) s_startupSceneName = engine::Scenes::Active().Name();
    Owner().KeepAcrossScenes();
    engine::Input::SetMultiTouch(engine::Input::MultiTouch::Off);
    CharacterTint::Initialize();
    ObjectPoolMng::Instance().Initialization();
    if (initializeType == InitializeType::Sync) RunStages();
}

void MainFrame::OnFirstFrame() {
    if (initializeType == InitializeType::Async) StartRoutine(RunStagesAsync());
}

void MainFrame::RunStages() {
    InitializeManagers();
    InitializeManagersPost();
    if (initializeForRemote) {
        InitializeManagersForTable();
        InitializeManagersForViewTable();
        InitializeManagersForRemote();
    }
    m_initialized = true;
}

engine::Routine MainFrame::RunStagesAsync() {
    co_await InitializeManagersAsync();
    co_await InitializeManagersPostAsync();
    co_await InitializeManagersPostFontAsync();
    if (initializeForRemote) {
        co_await InitializeManagersForTableAsync();
        co_await InitializeManagersForViewTableAsync();
        InitializeManagersForRemote();
    }
    m_initialized = true;
}

void MainFrame::OnFrame() {
    SoundMng::Instance().Update();
    QZQuestTriggerManager::Instance().Update();
}

void MainFrame::OnDestroy() {
    if (!m_isAccepted) return;
    LocalizationManager::Instance().Finalization();
    StringMng::Instance().Finalization();
    ResMng::Instance().Finalization();
    GTableMng::Instance().Finalization();
    TriggerSystem::ClearGeneratedClassCaching();
    TFMng::Instance().Finalization();
    ActionCoreMng::Instance().Finalization();
    RootMotionMng::Instance().Finalization();
    UriMapper::Instance().Finalization();
    GameOption::Instance().Finalization();
    DontDestroyManager::Instance().Finalization();
    PushManager::Instance().Finalization();
    QZQuestTriggerManager::Instance().Finalization();
    SoundMng::Instance().Finalization();
    MoviePlayerMng::Instance().Finalization();
    AbilityTable::Instance().Finalization();
    ObjectPoolMng::Instance().Finalization();
    MarketingLogManager::Instance().Finalization();
    ZTLogManager::Instance().Finalization();
    NewMarkEventManager::Instance().Finalization();
    s_instance = nullptr;
}

// The stages

void MainFrame::InitializeManagers() {
    SoundMng::Instance().Initialization();
    LocalizationManager::Instance().Initialization();
    StringMng::Instance().Initialization();
}

engine::Routine MainFrame::InitializeManagersAsync() {
    SoundMng::Instance().Initialization();
    co_await LocalizationManager::Instance().InitializationAsync();
    co_await StringMng::Instance().InitializationAsync();
}

void MainFrame::InitializeManagersPost() {
    ResMng::Instance().Initialization();
    ResMng::Instance().SetAssetBundleVariants();
}

engine::Routine MainFrame::InitializeManagersPostAsync() {
    co_await ResMng::Instance().InitializationAsync();
    ResMng::Instance().SetAssetBundleVariants();
}

engine::Routine MainFrame::InitializeManagersPostFontAsync() {
    co_await StringMng::Instance().InitializationPostFontAsync();
}

void MainFrame::InitializeManagersForTable() {
    if (!GTableMng::isInitialized()) GTableMng::Instance().Initialization();
    if (!StringMng::Instance().isInitializedPost()) StringMng::Instance().InitializationPost();
}

engine::Routine MainFrame::InitializeManagersForTableAsync() {
    if (!GTableMng::isInitialized()) co_await GTableMng::Instance().InitializationAsync();
    if (!StringMng::Instance().isInitializedPost()) co_await StringMng::Instance().InitializationPostStringAsync();
}

bool MainFrame::NeedsToInitializeManagersForTable() {
    return !GTableMng::isInitialized() || !StringMng::Instance().isInitializedPost();
}

void MainFrame::InitializeManagersForViewTable() {
    if (!UI::Manager::isInitializedViewTableForAssetBundle()) UI::Manager::InitializeViewTablesPost();
    if (!ResMng::Instance().isEffectTableInitialized()) ResMng::Instance().LoadEffectTable();
}

engine::Routine MainFrame::InitializeManagersForViewTableAsync() {
    if (!UI::Manager::isInitializedViewTableForAssetBundle()) co_await UI::Manager::InitializeViewTablesPostAsync();
    if (!ResMng::Instance().isEffectTableInitialized()) co_await ResMng::Instance().LoadEffectTableAsync();
}

bool MainFrame::NeedsToInitializeManagersForViewTable() {
    return !UI::Manager::isInitializedViewTableForAssetBundle() || !ResMng::Instance().isEffectTableInitialized();
}

void MainFrame::InitializeManagersForRemote() {
    TriggerSystem::GenerateClassCaching();
    TFMng::Instance().Initialization();
    ActionCoreMng::Instance().Initialization();
    RootMotionMng::Instance().Initialization();
    UriMapper::Instance().Initialization();
    GameOption::Instance().Initialization();
    DontDestroyManager::Instance().Initialization();
    PushManager::Instance().Initialization();
    QZQuestTriggerManager::Instance().Initialization();
    MoviePlayerMng::Instance().Initialization();
    ToastManager::CreateInstance();
    MarketingLogManager::Instance().Initialization();
    NewMarkEventManager::Instance().Initialization();
}

} // namespace game
