/*
 * Keeps the version and id offset of the current load in two globals; a scope exchanges both and
 * restores them, so nested scopes must end in the reverse order of their start.
 */
#include "model/records/FileVersion.h"

#include <utility>

namespace {

std::uint32_t loadingVersion = GetCurrentFileVersion();
std::uint32_t loadIdOffset = 0;

}  // namespace

std::uint32_t GetLoadingFileVersion() {
    return loadingVersion;
}

std::uint32_t GetLoadIdOffset() {
    return loadIdOffset;
}

LoadingScope::LoadingScope(std::uint32_t version, std::uint32_t idOffset)
    : m_versionBefore(std::exchange(loadingVersion, version)),
      m_idOffsetBefore(std::exchange(loadIdOffset, idOffset)) {}

LoadingScope::~LoadingScope() {
    loadingVersion = m_versionBefore;
    loadIdOffset = m_idOffsetBefore;
}
