#pragma once

#include "model/objects/ObjectMap.h"
#include "platform/editor/commands/Commands.h"
#include "terrain/model/GroundStamp.h"

// While it stands, the profiles and cross sections in the drawing are drawn again when a command has changed
// the terrain, as they are after an edit of the axis; and so is what has waited for the end of such an edit.
// A drawing and a workspace that don't go together, since only one of them was saved, are made to.
class GroundFollower : public AcEditorReactor {
public:
    GroundFollower();
    ~GroundFollower() override;

    void commandEnded(const std::string&) override { follow(); }
    void commandCancelled(const std::string&) override { follow(); }
    void commandWillStart(const std::string& name) override;
    void drawingWillBeSaved() override { noteState(States::All); }
    void drawingOpened() override;

private:
    enum class States { All, Outdated };

    void noteState(States which);
    void follow();
    void followChangesWhileClosed();
    void followEdits();
    void followGround();

    AcEditor* m_editor;
    GroundStamp m_drawn;
    std::weak_ptr<ObjectMap> m_workspace;  // that the drawing was last compared with
};
