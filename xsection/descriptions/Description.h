#pragma once

#include "model/objects/BaseObject.h"
#include "xsection/points/PointReference.h"

class c_RuMnPrElement;
class c_RuMnPrProfil;
struct c_Transform2d;

// Files store these numbers.
enum class DescriptionKind : std::int32_t {
    Block = 1,
    Dimension = 2,
    Elevation = 3,
    Slope = 4,
    Areas = 5,
    Text = 6,
};

// An annotation of a cross section. It holds no coordinates: it names points of the element that holds it
// (c_RuMnPrElementOpis), and those follow the section like any other. Only the point id of such a reference
// counts.
class c_RuMnPrOpis : public c_RuMnBaseObject {
public:
    // An empty one, for a reader; null when there is no such kind.
    static std::unique_ptr<c_RuMnPrOpis> Create(DescriptionKind kind);
    // The copy has no holder yet.
    virtual std::unique_ptr<c_RuMnPrOpis> Clone() const = 0;

    DescriptionKind GetKind() const { return m_kind; }
    // The maker's own; not stored.
    int GetNumber() const { return m_number; }

    // The holder's type, by which the description finds its points. The holder sets it.
    const c_RuMnPrElemTipId& GetElemTipId() const { return m_holderType; }
    void SetElemTipId(const c_RuMnPrElemTipId& type) { m_holderType = type; }

    // False, with nothing drawn, when the holder isn't among the profile's evaluated elements or a point
    // can't be calculated.
    virtual bool Draw(c_RuMnPrProfil& profile, const c_Transform2d& view) = 0;
    // With its points, for one that has a distance to them.
    virtual void MirrorX() {}

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override { return Read(in, nullptr); }
    // Old records hold the points themselves; they are added to the holder.
    bool LoadOld(RecordReader& in, c_RuMnPrElement& holder) { return Read(in, &holder); }

protected:
    c_RuMnPrOpis(DescriptionKind kind, int number);
    c_RuMnPrOpis(const c_RuMnPrOpis& other);

    // The record of today when `oldHolder` is null, else the old one.
    virtual bool Read(RecordReader& in, c_RuMnPrElement* oldHolder);
    static void ReadPoint(RecordReader& in, c_RuMnPrElement* oldHolder, c_RuMnPrPointReference& point);

private:
    DescriptionKind m_kind;
    int m_number;
    c_RuMnPrElemTipId m_holderType;
};

// The descriptions that old templates kept in a list of their own.
class c_RuMnPrOpisArray : public std::vector<std::unique_ptr<c_RuMnPrOpis>> {
public:
    // Appends.
    bool Load(RecordReader& in);
};
