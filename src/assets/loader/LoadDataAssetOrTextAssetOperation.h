/// Loads a data file (a table, actions, triggers) that is stored as a text asset or, beside it, as a saved data asset.
#pragma once

#include "assets/loader/AssetLoads.h"
#include "core/config/ConfigTypes.h"
#include "core/util/RaisedFlag.h"
#include "engine/content/TextAsset.h"

#include <filesystem>

namespace game {

/// T is the class of the data asset. Derived classes read what was found and say whether it serves.
template <class T>
class LoadDataAssetOrTextAssetOperation : public engine::AsyncOperation {
public:
    enum class ReturnType : int32_t { DataAsset, TextAsset, None };

    LoadDataAssetOrTextAssetOperation(std::string resourceOrAssetPath, LoadTextAssetType form, AssetLoadOptions options)
        : m_path(std::move(resourceOrAssetPath)), m_form(form), m_options(options) {}

    /// Loads at once, and gives the result.
    bool Load() {
        if (m_form != LoadTextAssetType::DataAsset)
            SetTextAsset(SundriesFunc::LoadAsset<engine::TextAsset>(m_path, m_options));
        if (IsDataAssetWanted()) SetDataAsset(SundriesFunc::LoadAsset<T>(DataAssetPath(), m_options));
        if (m_result) OnLoad();
        return m_result;
    }

    /// Over frames; wait for the operation then.
    static void Start(const std::shared_ptr<LoadDataAssetOrTextAssetOperation>& operation) {
        engine::AsyncStepExecutor::Start(LoadOverFrames(operation));
    }
    bool keepWaiting() override { return m_isWaiting; }

    /// Whether a form was found that serves.
    bool result() const { return m_result; }
    engine::Ref<engine::TextAsset> textAsset() const { return m_textAsset; }
    engine::Ref<T> dataAsset() const { return m_dataAsset; }
    ReturnType returnType() const {
        if (m_dataAsset) return ReturnType::DataAsset;
        return m_textAsset ? ReturnType::TextAsset : ReturnType::None;
    }

protected:
    virtual bool GetResultOfTextAsset(const engine::Ref<engine::TextAsset>& textAsset) {
        return static_cast<bool>(textAsset);
    }
    virtual bool GetResultOfDataAsset(const engine::Ref<T>& dataAsset) { return static_cast<bool>(dataAsset); }
    /// After a load over frames whatever the result is; after one at once only when something was found.
    virtual void OnLoad() {}

private:
    static engine::Routine LoadOverFrames(std::shared_ptr<LoadDataAssetOrTextAssetOperation> self) {
        const RaisedFlag waiting(self->m_isWaiting);
        if (self->m_form != LoadTextAssetType::DataAsset)
            self->SetTextAsset(
                co_await LoadAssetAsyncOperation<engine::TextAsset>::Start(self->m_path, self->m_options));
        if (self->IsDataAssetWanted())
            self->SetDataAsset(co_await LoadAssetAsyncOperation<T>::Start(self->DataAssetPath(), self->m_options));
        self->OnLoad();
    }

    bool IsDataAssetWanted() const { return !m_result && m_form != LoadTextAssetType::TextOrBinary; }

    /// Beside the text asset, under the same name.
    std::string DataAssetPath() const {
        if (m_options.from == AssetLoadOptions::From::BuiltIn) return m_path;
        const std::filesystem::path path(m_path);
        return SundriesFunc::GetAssetPath(path.parent_path().string(), path.stem().string(), ".asset");
    }

    void SetTextAsset(const engine::Ref<engine::TextAsset>& textAsset) {
        m_result = GetResultOfTextAsset(textAsset);
        if (m_result) m_textAsset = textAsset;
    }
    void SetDataAsset(const engine::Ref<T>& dataAsset) {
        m_result = GetResultOfDataAsset(dataAsset);
        if (m_result) m_dataAsset = dataAsset;
    }

    std::string m_path;
    LoadTextAssetType m_form;
    AssetLoadOptions m_options;
    bool m_isWaiting = false;
    bool m_result = false;
    engine::AssetRef<engine::TextAsset> m_textAsset;
    engine::AssetRef<T> m_dataAsset;
};

} // namespace game
