/// A name that stands in a list for as long as this lives: loads wait for one another by such lists.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

namespace game {

class ListedName {
public:
    ListedName(std::vector<std::string>& names, std::string name) : m_names(names), m_name(std::move(name)) {
        m_names.push_back(m_name);
    }
    ListedName(const ListedName&) = delete;
    ListedName& operator=(const ListedName&) = delete;
    ~ListedName() { m_names.erase(std::ranges::find(m_names, m_name)); }

private:
    std::vector<std::string>& m_names;
    std::string m_name;
};

} // namespace game
