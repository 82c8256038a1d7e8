#pragma once

#include "platform/database/Database.h"
#include "platform/editor/commands/Commands.h"

// Takes back whatever the user does, and does it again. The drawing must then hold the same entities in the
// same places as before it, and as after it.
class UndoWatch : public AcEditorReactor, public AcDbDatabaseReactor {
public:
    UndoWatch();
    ~UndoWatch() override;
    UndoWatch(const UndoWatch&) = delete;
    UndoWatch& operator=(const UndoWatch&) = delete;

    // To be called whenever no command runs, for what was done since the last time.
    void Check();

    void commandWillStart(const std::string& name) override { m_commands.push_back(name); }
    void objectAppended(const AcDbObjectId&) override { m_isChanged = true; }
    void objectModified(const AcDbObjectId&) override { m_isChanged = true; }
    void objectErased(const AcDbObjectId&, bool) override { m_isChanged = true; }
    void databaseClosing(AcDbDatabase&) override { m_drawing = nullptr; }

private:
    struct Drawn {
        AcDbObjectId id;
        AcDbObjectId layer;
        const AcRxClass* kind;
        AcDbExtents box;
        bool operator==(const Drawn& other) const;
    };
    using Entities = std::vector<Drawn>;

    static Entities Look();
    static std::string Differences(const Entities& found, const Entities& expected);
    void Begin();
    void TakeBackAndDoAgain(const Entities& before, std::size_t mostSteps);

    AcDbDatabase* m_drawing = nullptr;
    Entities m_now;
    bool m_isChanged = false;
    std::vector<std::string> m_commands;
};
