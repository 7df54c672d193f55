/// Packs folders of content into asset bundles, by a list of what goes where:
///
///     // bundles.txt
///     ui_common [ "Assets/Resources/UI/**", "Assets/Resources/Table/*.asset" ]
///     stage_001 [ "Assets/Resources/Stage/001/**" ]
///
/// In a pattern `*` stands for any letters of a name, `**` for those of folders too, `?` for one. A file goes into the
/// first bundle with a pattern that fits, so a later one can take the rest.
#pragma once

#include "engine/content/ContentFiles.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace engine {

struct PackedBundle {
    std::string name;
    std::string file; ///< below the output folder
    std::vector<std::string> paths;
    /// The bundles that hold what its files refer to, in the order in which they are listed.
    std::vector<std::string> dependencies;
};

/// Gives what is packed in place of a file's bytes: people write one form, the client loads another. An Error that it
/// raises counts as damage of that file.
using ShippedForm = std::function<std::string(const std::string& path, std::string bytes)>;

/// Writes a file for each bundle. Every file in text form is read by the classes that are registered; all faults are
/// logged with their places, and if there is one nothing is written. References to what is neither there nor in the
/// built-in content are logged as warnings.
///
/// Beside each bundle lies a list of what it was made from. Files that haven't changed since then aren't checked again,
/// and a bundle without a change stays as it is.
std::optional<std::vector<PackedBundle>> PackBundles(const std::string& listFile,
                                                     std::shared_ptr<const ContentFiles> files,
                                                     const std::string& outputFolder,
                                                     const ShippedForm& shippedForm = {});
/// The content folder stands for "Assets", with which every path begins.
std::optional<std::vector<PackedBundle>> PackBundles(const std::string& listFile, const std::string& contentFolder,
                                                     const std::string& outputFolder,
                                                     const ShippedForm& shippedForm = {});

/// Makes the checks of packing for content that isn't packed. False if there is a fault.
bool VerifyContent(std::shared_ptr<const ContentFiles> files, const ShippedForm& shippedForm = {});

} // namespace engine
