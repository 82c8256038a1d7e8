/*
 * Switches a writer to another tag group and puts back its former group and tag value at the end.
 * Scopes on one writer must end in reverse order, or an inner one would restore a group that has
 * already been left.
 */
#include "host/drawing/TagScope.h"

#include "host/stored/TagProject.h"

c_TagScope::c_TagScope(c_ModelSpaceWriter& writer)
    : m_writer(writer), m_savedGroup(writer.m_tagGroup), m_savedTagValue(writer.tagValue) {}

c_TagScope::~c_TagScope() {
    m_writer.m_tagGroup = m_savedGroup;
    m_writer.tagValue = m_savedTagValue;
}

bool c_TagScope::Enter(std::string_view application, std::string_view projectKey, std::uint16_t kind,
                       std::uint64_t id, bool eraseOld) {
    if (!m_writer.m_database) return false;
    c_DgroupProject* const project = FindOrCreateDgroupProject(application, projectKey, m_writer.m_database);
    if (!project) return false;
    c_TagGroup& group = project->GetRoot().FindOrCreateChild(kind, id);
    if (eraseOld) group.EraseAll();
    m_writer.m_tagGroup = &group;
    return true;
}
