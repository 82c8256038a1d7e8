#pragma once

#include "xsection/profile/ProfileTemplate.h"
#include "xsection/profile/Redefinition.h"

class AcDbPolyline;
class c_ObjectArxGraphInt;
class c_RuMnDataVal;
class SectionedRoute;
class c_RuMnPrElemTipMap;
class c_RuMnPrProfilDef;
class c_RuMnPrTableVrsticaList;
enum class DataType : std::uint32_t;
struct c_Extents2d;
struct c_Transform2d;

// One parametric cross section. Its templates define elements, and Calculate merges them with those of the
// referenced profiles into the evaluated set, one element of each type: that is what is found, measured and
// drawn. X runs across the road from the axis, positive to the right; Y is the height.
//
//     profile.AddElement(std::move(shoulder));
//     profile.Calculate(false);
//     const c_RuMnPrElemPoint* edge = profile.FindPoint(shoulderEnd);
//
// A pointer to an element of a template is good until that element is replaced or removed. One to an
// evaluated element or its points is good until the next Calculate, CopyFrom or reading.
class c_RuMnPrProfil : public c_RuMnBaseObject {
public:
    // With one empty template. The definition is null for a profile that stands alone.
    explicit c_RuMnPrProfil(const SectionedRoute* designObject = nullptr,
                            const c_RuMnPrProfilDef* definition = nullptr);
    c_RuMnPrProfil(const c_RuMnPrProfil& other);
    c_RuMnPrProfil& operator=(const c_RuMnPrProfil&) = delete;
    ~c_RuMnPrProfil() override;

    // Takes over all but the id. Evaluated elements of types that the other lacks stay until the next
    // Calculate.
    void CopyFrom(const c_RuMnPrProfil& other);
    // Drops the contents of templates, referenced profiles and redefinitions; evaluated elements and deleted
    // types stay.
    void Reset();

    // Null when there is none, or it is gone.
    SectionedRoute* GetDesignObject() const;
    c_RuMnPrProfilDef* GetProfilDef() const;
    c_RuMnPrElemTipMap* GetElemTipMap() const;
    void SetDesignObject(const SectionedRoute* designObject);
    void SetProfilDef(const c_RuMnPrProfilDef* definition);

    const std::string& GetName() const { return m_name; }
    void SetName(std::string name) { m_name = std::move(name); }

    // Each call gives the next number, from 30000 on. The counter is copied, but not stored.
    int TakeDescriptionNumber() { return m_nextDescriptionNumber++; }

    // Templates and their elements.

    // Makes one when there is none.
    c_RuMnPrProfilTmpl& GetFirstTmpl();
    int GetTmplCount() const { return static_cast<int>(m_templates.size()); }
    // These four give null when there is none.
    c_RuMnPrProfilTmpl* GetTmpl(int index) const;
    c_RuMnPrProfilTmpl* FindTmpl(c_RuMnBaseObjectId id) const { return m_templates.FindTmpl(id); }
    const c_RuMnPrElement* FindTmplElement(const c_RuMnPrElemTipId& type) const;
    c_RuMnPrElement* FindTmplElement(const c_RuMnPrElemTipId& type);

    // Into the first template, in place of its element of that type. Gives the type.
    c_RuMnPrElemTipId AddElement(std::unique_ptr<c_RuMnPrElement> element);
    // In place of the element of that type in the first template that has one. When none has, the result is
    // false and the element stays the caller's.
    bool PutElementInTmpl(std::unique_ptr<c_RuMnPrElement>& element);
    // From the first template that has it. A type that none has is left out of the evaluated set from now on:
    // that is how an element of a referenced profile is removed. What is built on it stays.
    bool RemoveElement(const c_RuMnPrElemTipId& type);
    void RemoveFirstTmplElement(const c_RuMnPrElemTipId& type);
    void RemoveTmplXlines();
    // What was evaluated from them stays.
    void RemoveTemplates() { m_templates.clear(); }
    const c_RuMnPrElemTipIdArray& GetDeletedTypes() const { return m_deletedTypes; }
    // Adding an element doesn't do this, or each calculation would undo the user's deletions.
    void RestoreDeletedType(const c_RuMnPrElemTipId& type) { std::erase(m_deletedTypes, type); }

    // The profiles whose elements this one starts from; a later one replaces those of an earlier one.

    // False for a profile that is this one or refers to it, directly or through others.
    bool AddReferencedProfil(const c_RuMnPrProfil& profile);
    // Directly.
    bool RefersTo(const c_RuMnPrProfil& profile) const;
    bool RemoveReferencedProfil(c_RuMnBaseObjectId id);
    // `unwanted` is given null for one that is gone.
    void RemoveReferencedProfilesIf(const std::function<bool(const c_RuMnPrProfil*)>& unwanted);
    int GetReferencedProfilCount() const { return static_cast<int>(m_referenced.size()); }
    // Null when it is gone.
    c_RuMnPrProfil* GetReferencedProfil(int index) const;

    // Both append what the list lacks, from this profile and all that it refers to, and give the list's size.
    // The types are those of the templates' elements.
    int CollectElemTipIds(c_RuMnPrElemTipIdArray& types) const;
    int CollectReferencedProfiles(c_RuMnObjectsRefList& profiles) const;

    // Evaluation.

    // The arguments are the fields of c_RuMnDodatnaOsRedefinicija.
    void AddDodatnaOsRedefinicija(std::uint32_t kind, const c_RuMnPrElemTipId& axisType,
                                  const c_RuMnPrPointReference& point, bool horizontal, double value,
                                  bool hasSlope, double slope);
    const std::vector<c_RuMnDodatnaOsRedefinicija>& GetDodatnaOsRedefinicije() const {
        return m_redefinitions;
    }
    void RemoveAllDodatnaOsRedefinicije() { m_redefinitions.clear(); }
    void CopyDodatnaOsRedefinicije(const c_RuMnPrProfil& other) { m_redefinitions = other.m_redefinitions; }
    // Before a station's redefinitions are added: drops the old ones, and gives the evaluated elements
    // working copies of their points.
    void BeginEvaluation();

    // Makes the evaluated set anew: referenced profiles, templates, redefinitions, trimming and extending,
    // deleted types, and then all points once more. Only with `force` does that last step try every
    // alternative of the conditional points, and go on until no point moves. Always true; what can't be
    // calculated shows in the state of its element.
    bool Calculate(bool force);
    // Does the same for less where this profile has nothing of its own and refers to `other` alone, which has
    // just been calculated: takes over its evaluated set, and evaluates what its templates have got since.
    // False, and nothing done, where this profile has something of its own.
    bool TakeOverFrom(c_RuMnPrProfil& other, bool force);
    // Carries out the trim and extend commands of the evaluated elements, as Calculate does.
    void TrimElements();
    void InvalidateElements() { m_elements.ResetAll(); }
    void MirrorElements();

    // The evaluated set.

    c_RuMnPrElementArray& GetElements() { return m_elements; }
    const c_RuMnPrElementArray& GetElements() const { return m_elements; }
    // Null when there is none. What was deleted is still among GetElements(), where those that are built on
    // it find it.
    c_RuMnPrElement* FindElement(const c_RuMnPrElemTipId& type) const {
        return m_elements.IsHidden(type) ? nullptr : m_elements.FindElement(type);
    }
    c_RuMnPrElemPoint* FindPoint(const c_RuMnPrPointReference& point) const {
        return m_elements.IsHidden(point.elementType) ? nullptr : m_elements.FindPoint(point);
    }
    c_RuMnPrElement* FindElementByName(std::string_view typeName) const;

    // The first that has a calculated point there, or passes through there.
    bool FindPointAt(const AcGePoint2d& position, c_RuMnPrPointReference& point) const;
    bool FindElementAtPoint(const AcGePoint2d& position, c_RuMnPrElement*& element) const;
    bool FindOtherElementAtPoint(const AcGePoint2d& position, const c_RuMnPrElement* skipped,
                                 c_RuMnPrElement*& element) const;

    // Of the calculated points; null when there is none.
    c_RuMnPrElemPoint* FindLeftmostPoint(const c_RuMnPrElemTipIdArray& excluded,
                                         c_RuMnPrPointReference* reference = nullptr) const;
    c_RuMnPrElemPoint* FindRightmostPoint(const c_RuMnPrElemTipIdArray& excluded,
                                          c_RuMnPrPointReference* reference = nullptr) const;

    // False when no element but construction lines has bounds. Those widen the box to where they cross it.
    bool GetBoundBlock(AcGeBoundBlock2d& bounds) const;
    // Widened to hold (0, 0).
    bool GetExtentsWithAxis(c_Extents2d& extents) const;
    // Over the points of the elements; both stay as they are when there is no point. Always true.
    bool GetXRange(double& minimum, double& maximum) const;
    // The X of a vertical construction line, the Y of any other; 0 when there is none of that type.
    double GetXlinePosition(std::string_view typeName) const;
    // The round height under the section from which its table hangs; 0 for a section without a grade line.
    double GetHorizonHeight() const;
    double GetHorizonUnder(const AcGeBoundBlock2d& bounds) const;  // for who knows the bounds already

    // The index of the additional axis (horizontal) or grade line that the point follows; -1 when it follows
    // none. False when the point's definition is of a kind that could follow one, and doesn't.
    bool FindPointAlignment(const c_RuMnPrElemPoint* point, bool horizontal, int& index) const;
    // Appends the vertices of a line that points may be intersected with. There is only number 1.
    bool GetGlobalLine(int number, AcDbPolyline& line) const;

    // False when the design object has no such type. A point's name is like "Bankina.2".
    bool GetElemTipName(const c_RuMnPrElemTipId& type, std::string& name) const;
    bool GetPointRefName(const c_RuMnPrPointReference& point, std::string& name) const;
    // The definition's value of that data type. False, and the value empty, for a profile that stands alone.
    bool GetDataVal(DataType type, c_RuMnDataVal& value) const;
    // The same as a text, in the units of a design object. Empty without the value or the object.
    std::string GetDataValText(DataType type, const SectionedRoute* unitsOwner) const;

    // Drawing. The view takes the section's coordinates into the drawing.

    // The elements, the design object's table and the reference horizon.
    bool CreateDbEntities(c_ObjectArxGraphInt& graphics, const c_Transform2d& view);
    // False without a design object, or anything to draw it under.
    bool DrawTable(const c_RuMnPrTableVrsticaList& rows, c_ObjectArxGraphInt& graphics,
                   const c_Transform2d& view) const;
    // The section standing in the plan: its axis at `base`, its X along `direction`.
    bool DrawElements(c_ObjectArxGraphInt& graphics, const AcGePoint2d& base, const AcGeVector2d& direction);

    // Records and files.

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override { return ReadRecord(in, false); }
    // With keepOwners the profile stays with its design object and definition, whichever the record names.
    bool ReadRecord(RecordReader& in, bool keepOwners);

    // A characteristic profile (".prp"): this one with all that it refers to and their element types. Both
    // tell the user why they fail, and a failure changes nothing. Loading merges the types into the design
    // object's by name, and hands it the referenced profiles.
    bool SavePrp(std::string_view path) const;
    bool LoadPrp(std::string_view path);
    bool WritePrpBody(RecordWriter& out) const;
    bool ReadPrpBody(RecordReader& in);

private:
    // Calls `reach` and `leave` once for this profile and for each that it refers to, however far: `reach`
    // before those that the profile refers to, `leave` after them.
    template <typename Profile, typename Reach, typename Leave>
    static void Walk(Profile& start, Reach reach, Leave leave);

    void Merge();
    bool HasNothingBut(const c_RuMnPrProfil& other) const;
    bool HasCommands() const;
    bool IsOfUser(const c_RuMnPrElemTipId& type) const;
    bool IsReplaced(const c_RuMnDodatnaOsRedefinicija& former,
                    std::span<const c_RuMnDodatnaOsRedefinicija> later) const;
    void SetStandIns();
    void EvaluateTemplates();
    void CopyIntoEvaluated(const c_RuMnPrElementArray& elements);
    void OwnElements();

    bool ReadEvaluated(RecordReader& in);
    bool ReadOldDescriptions(RecordReader& in);
    void TakeContentsOf(c_RuMnPrProfil& other);

    c_RuMnObjectRef m_designObject;
    c_RuMnObjectRef m_definition;
    std::string m_name;
    c_RuMnObjectsRefList m_referenced;
    c_RuMnPrProfilTmplArray m_templates;
    c_RuMnPrElemTipIdArray m_deletedTypes;
    c_RuMnPrElementArray m_elements;
    std::vector<c_RuMnDodatnaOsRedefinicija> m_redefinitions;
    int m_nextDescriptionNumber = 30000;
};

// The profiles of a design object that stand alone.
class c_RuMnPrProfilArray : public std::vector<std::unique_ptr<c_RuMnPrProfil>> {
public:
    bool Save(RecordWriter& out) const;
    // Appends.
    bool Load(RecordReader& in);
};
