#pragma once

#include "model/objects/LinkedList.h"
#include "xsection/route/SectionedRoute.h"

class c_RuMnDesignProject;
class c_RuMnFolderOfObjects;

// What every road, railway, river regulation, sewer and drain is: a route with its cross sections, its place
// in a project, and a way of its own to calculate and draw itself.
class c_RuMnDesignObject : public SectionedRoute, public c_DbListElement<c_RuMnDesignObject> {
public:
    // The object isn't in the folder's list until the folder's AddObject takes it.
    explicit c_RuMnDesignObject(c_RuMnFolderOfObjects* parent, std::string_view name = {});
    ~c_RuMnDesignObject() override;

    c_RuMnFolderOfObjects* GetParentFolder() const { return m_parent; }
    void SetParentFolder(c_RuMnFolderOfObjects* folder) { m_parent = folder; }
    // Null for an object that stands in none.
    c_RuMnDesignProject* GetProject() const;

    // A set flag passes on to the project and the workspace, and stops the host's undo.
    void SetModified(bool modified) override;

    // For an object that was just made; one whose record has failed is only good for deleting.
    bool Load(RecordReader& in) override;

    // False for a drain, which can't be copied, and when the record can't be written. The clipboard holds the
    // object as it is now; see DesignClipboard.h for pasting.
    bool CopyToClipboard() const;

    // --- What each kind calculates and draws in its own way

    // Calculates one section, if asked with its areas and its labels; false for kinds that have none.
    virtual bool CalcPrecni(c_RuMnPrProfilDef& def, bool quantities, bool descriptions) = 0;
    // Brings the lines along the axis up to date.
    virtual void UpdateOsTrup(bool /*withXlines*/) {}

    virtual void DrawOs(bool withTrup) = 0;
    virtual void DrawOs3D() = 0;
    virtual void DrawVp() = 0;
    virtual void DrawOsPrecni() = 0;
    virtual void DrawVpZemin(bool eraseOnly) = 0;
    virtual void DrawPrecniZemin(bool /*eraseOnly*/) {}
    virtual void RedrawQueuedPrecni() {}
    virtual void EraseDrawing() {}
    // Without `always`, a view that shows a part of the axis stays.
    virtual bool ZoomOs(bool always) = 0;
    virtual bool ZoomVp() = 0;

private:
    c_RuMnFolderOfObjects* m_parent;
};

// Null when the object is null or no design object.
inline c_RuMnDesignObject* ToDesignObject(c_RuMnBaseObject* object) {
    return dynamic_cast<c_RuMnDesignObject*>(object);
}

// Makes an object of the kind from its record; it isn't yet in its parent's list. Null, with the reader
// failed, when the record can't be read or nobody has registered the kind.
std::unique_ptr<c_RuMnDesignObject> ReadDesignObject(DesignObjectKind kind, c_RuMnFolderOfObjects* parent,
                                                     RecordReader& in);
