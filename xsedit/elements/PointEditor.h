#pragma once

#include "road/ui/shared/Questions.h"
#include "xsedit/elements/PointEditing.h"

// Asks for points of an element until Enter or Esc, and edits, deletes, inserts before or appends, as the
// user chooses by keywords. Each change is stored at once. Lines and areas differ in how they get new points.
class PointEditor {
public:
    enum class Mode { Edit, Delete, Insert, Append };

    // `chosen`, which may be null, is a point from the list. It is edited first.
    void Run(Mode mode, const c_RuMnPrElement& element, const c_RuMnPrElemPoint* chosen);

protected:
    PointEditor(const c_RuMnPrProfil& profile, const c_Transform2d& view)
        : m_profile(profile), m_view(view) {}
    ~PointEditor() = default;

    virtual Question WhichToDelete() const = 0;
    virtual Question WhereToInsert() const = 0;
    // Whether the editor goes on when the user picks another element.
    virtual bool MayChangeElement() const = 0;
    // True when there is something to store.
    virtual bool Insert(c_RuMnPrElement& element, c_RuMnPrPointReference before) = 0;
    virtual bool Append(c_RuMnPrElement& element) = 0;

    const c_RuMnPrProfil& m_profile;
    const c_Transform2d m_view;

private:
    void Begin(const c_RuMnPrElement& element);
    void Store(const c_RuMnPrElement& element);
    // False ends the editor.
    bool PickAndChange(c_RuMnPrElement* element);
    bool Change(c_RuMnPrElement& element, c_RuMnPrElemPoint& point);
    Question WhichPoint() const;

    Mode m_mode = Mode::Edit;
    c_RuMnPrElemTipId m_type;
    std::unique_ptr<c_RuMnPrElement> m_begun;  // as it was when it was picked
};
