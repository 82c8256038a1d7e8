#pragma once

#include "alignment/positions/PositionDefinition.h"
#include "model/objects/BaseObject.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

class AcDbObjectId;
class c_RuRdPrometnaOznakaSteber;
class c_RuRdRoadObject;

// Where an item was put: a place in the plan, which it keeps when the axis changes.
class TrafficPlace : public c_RuMnAlgnPosDefinition {
public:
    using c_RuMnAlgnPosDefinition::c_RuMnAlgnPosDefinition;

    // From the axis, where that is nearest; none beyond its ends.
    std::optional<AcGeVector2d> GetWay() const;
    // As it was when the user put the item there, or opened the workspace.
    const std::optional<AcGeVector2d>& GetWayWhenPut() const { return m_wayWhenPut; }
    void NoteWay() { m_wayWhenPut = GetWay(); }

private:
    std::optional<AcGeVector2d> m_wayWhenPut;
};

// A traffic sign: the block in a drawing file.
class c_RuRdPrometnaOznaka {
public:
    explicit c_RuRdPrometnaOznaka(std::uint32_t category = 0, std::string_view path = {})
        : m_category(category), m_path(path) {}
    virtual ~c_RuRdPrometnaOznaka() = default;
    c_RuRdPrometnaOznaka(const c_RuRdPrometnaOznaka&) = delete;
    c_RuRdPrometnaOznaka& operator=(const c_RuRdPrometnaOznaka&) = delete;

    std::uint32_t GetCategory() const { return m_category; }
    const std::string& GetPath() const { return m_path; }
    // Null while it is on no post.
    c_RuRdPrometnaOznakaSteber* GetOwner() const { return m_owner; }

    virtual bool Save(RecordWriter& out) const;
    virtual bool Load(RecordReader& in);

private:
    friend class c_RuRdPrometnaOznakaSteber;

    std::uint32_t m_category;
    std::string m_path;
    c_RuRdPrometnaOznakaSteber* m_owner = nullptr;
};

// The name of its file, without folder and extension.
std::string GetOznakaBlockName(const c_RuRdPrometnaOznaka& sign);

using c_RuRdListPrometnihOznak = std::vector<std::unique_ptr<c_RuRdPrometnaOznaka>>;

// A post beside the road with the signs on it. It keeps its places in the plan when the axis changes. Its id
// names its block and its group in the drawing.
class c_RuRdPrometnaOznakaSteber : public c_RuMnBaseObject {
public:
    explicit c_RuRdPrometnaOznakaSteber(const c_RuRdRoadObject& road, const c_Point2d& axisPoint = {},
                                        const c_Point2d& postPoint = {},
                                        const c_Point2d& directionPoint = {});

    // Station and direction of the axis, where it is nearest to the axis point.
    const TrafficPlace& GetPosition() const { return m_position; }
    void NoteWayFromAxis() { m_position.NoteWay(); }
    const c_Point2d& GetAxisPoint() const { return *m_position.GetDefPoint(); }
    const c_Point2d& GetPostPoint() const { return m_postPoint; }
    // The post is drawn lying ahead or back along the axis, as this point lies from it.
    const c_Point2d& GetDirectionPoint() const { return m_directionPoint; }

    // From the bottom up. They are put in through InsertOznaka.
    c_RuRdListPrometnihOznak& GetOznake() { return m_signs; }
    const c_RuRdListPrometnihOznak& GetOznake() const { return m_signs; }
    // So many signs stay below it; on top when there are fewer. False for null.
    bool InsertOznaka(std::unique_ptr<c_RuRdPrometnaOznaka> sign, std::uint32_t index);
    // Puts a sign with its name into the post's block, and into the current object group. `reference` stays
    // as it is when the sign's file can't be read.
    void InsertOznakaBlock(const c_RuRdPrometnaOznaka& sign, const c_Point2d& position,
                           AcDbObjectId& reference, const AcDbObjectId& postBlock) const;

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

    // With the signs, whose files give their heights; metres.
    double GetTotalHeight() const;

    // Metres.
    double postHeight = 2.25;  // below the first sign
    double extraHeight = 0.8;

private:
    const c_RuRdRoadObject& m_road;
    TrafficPlace m_position;
    c_Point2d m_postPoint;
    c_Point2d m_directionPoint;
    c_RuRdListPrometnihOznak m_signs;
};

// An arrow or a symbol that is painted on the carriageway. Its id names its group in the drawing, but isn't
// saved: one that is read gets a new one.
class c_RuRdTalnaObelezba : public c_RuRdPrometnaOznaka, public c_RuMnBaseObject {
public:
    static constexpr std::uint32_t Category = 1;

    explicit c_RuRdTalnaObelezba(const c_RuRdRoadObject& road, std::string_view path = {},
                                 const c_Point2d& placementPoint = {}, const c_Point2d& directionPoint = {});

    // The mark points ahead or back along the axis, as the direction point lies from it.
    void SetPosition(const c_Point2d& placementPoint, const c_Point2d& directionPoint);
    // Station and direction of the axis, where it is nearest to the placement point.
    const TrafficPlace& GetPosition() const { return m_position; }
    void NoteWayFromAxis() { m_position.NoteWay(); }
    const c_Point2d& GetPlacementPoint() const { return *m_position.GetDefPoint(); }
    const c_Point2d& GetDirectionPoint() const { return m_directionPoint; }

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

    // Whether it lay in a lane that goes through when the user put it there, or opened the workspace.
    bool wasPutInLane = false;

private:
    TrafficPlace m_position;
    c_Point2d m_directionPoint;
};
