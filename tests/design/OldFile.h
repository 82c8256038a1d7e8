#pragma once

#include "alignment/Alignment.h"
#include "alignment/ground/TerrainLine.h"
#include "design/objects/DesignObject.h"
#include "model/records/RecordText.h"
#include "model/values/Units.h"
#include "terrain/application/TerrainApplication.h"
#include "xsection/body/BodyHatch.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/TableRows.h"
#include "xsection/stations/StationList.h"

// A workspace as that version wrote it, field by field and with the versions as plain numbers, so that a gate
// of the reader that is off by one shows. It has two projects with an object of the sample's kind each.
// Records that carry a version of their own are those of `sample`; `ownPart` writes what a kind adds to the
// design object's record.
//
// When the sample has an axis, which must begin eastwards at the origin with a straight of 50 m, so have the
// roads. They then also get a grade line from 101 up to 103, a ground point at station 40 of the profile, and
// in files before version 58 two cross sections with their ground.
class OldFile : public RecordWriter {
public:
    OldFile(int version, const c_RuMnDesignObject& sample, std::function<void(OldFile&)> ownPart = {})
        : v(version), m_sample(sample), m_ownPart(std::move(ownPart)) {
        Bytes("RUVI Workspace File");
        Numbers({1, 0, v});
        if (v >= 94) UInt16(94);
        Base(2000, 0, "Star");
        if (v >= 18 && v <= 82) Int32(77);
        if (v >= 18) Int32(900);
        Int32(2);
        Project(100);
        Project(v >= 18 ? 200 : 100);
        if (v <= 17) Int32(77);
        Terrain();
    }

    void Numbers(std::initializer_list<int> numbers) {
        for (const int number : numbers) Int32(number);
    }
    void Reals(std::initializer_list<double> reals) {
        for (const double real : reals) Real(real);
    }
    void Texts(std::initializer_list<const char*> texts) {
        for (const char* text : texts) WriteRecordText(*this, text);
    }
    void Base(int type, int id, const char* name = nullptr) {
        Numbers({type, id});
        UInt8(id ? 0x18 : 0x08);  // all were saved as modified
        if (name) Texts({name});
    }

    void Alignment(int id) {
        Base(1000, id);
        Int32(0);
        AlignmentEnd();
    }

    // As files before version 58 hold it.
    void SectionList(double interval) {
        Real(interval), Bool(false);
        if (v >= 43) Reals({0, 30, 30, 5});
        Int32(IsFilled() ? 2 : 0);
        if (!IsFilled()) return;
        for (const int stac : v <= 19 ? std::array{30, 20} : std::array{20, 30}) Section(stac);
    }

    // What all kinds have.
    void DesignObject(int id) {
        Base(2003, id, "Cesta");
        m_road = id;
        Axis();
        GradeLine();
        if (v >= 63) Int32(1), Alignment(id + 3), Int32(0);
        Settings();
        TerrainLine();
        Int32(0);  // no labels
        Units();
        Sections(id);
        if (v >= 60) m_sample.GetPrTabela().Save(*this), Int32(0);
        if (v >= 72) m_sample.GetOsTrupSrafure().Save(*this);
        if (v >= 77 && v < 95) Int32(4), MarkedPoints({10, 11, 12, 13});
        if (v >= 90 && v < 95) Int32(3), MarkedPoints({20, 21, 22});
        if (v >= 95) MarkedPoints({30, 31, 32, 33});
        if (v >= 78) Numbers({2, 0});
        if (v >= 81) Bool(true);
    }

    int ObjectId() const { return m_road; }
    int AxisId() const { return m_road + 1; }
    // Each curve of the axis is followed by its two transitions.
    int CurveId(int index) const { return m_road + 50 + 3 * index; }

    const int v;

private:
    bool IsFilled() const { return !m_sample.GetOs().IsEmpty(); }

    void AlignmentEnd() {
        if (v >= 63) Texts({"Rob"});
        Reals({0, 0, 0, 0});
    }

    // The sample's curves, under other ids and without what old transitions lack.
    void Axis() {
        constexpr std::size_t BaseSize = 9, CurveSize = 144, TransitionSize = 142, CentresSize = 32;
        Base(1000, AxisId());
        Int32(m_sample.GetOs().GetCount());
        int id = CurveId(0);
        for (const c_RuMnKrivina& curve : m_sample.GetOs().Items()) {
            RecordWriter today;
            curve.Save(today);
            const std::string_view record = today.Data();
            Int32(3), Base(2, id++);
            Bytes(record.substr(BaseSize, CurveSize - BaseSize));
            for (const std::size_t start : {CurveSize, CurveSize + TransitionSize}) {
                Base(3, id++);
                Bytes(
                    record.substr(start + BaseSize, TransitionSize - BaseSize - (v >= 64 ? 0 : CentresSize)));
            }
        }
        AlignmentEnd();
    }

    void GradeLine() {
        Base(1000, m_road + 2);
        Int32(IsFilled() ? 2 : 0);
        if (IsFilled()) {
            const double end = m_sample.GetOsEndStac();
            const int lastCurve = CurveId(m_sample.GetOsKrivinaCount() - 1);
            GradeBreak(1, 0, 0, 101);
            GradeBreak(2, lastCurve, end, 103);
        }
        AlignmentEnd();
    }

    // The oldest stand at the start of a curve of the axis, or without one at a station.
    void GradeBreak(int index, int curve, double stac, double height) {
        Int32(5), Base(4, m_road + 10 + index), Real(stac), Int32(index);
        if (v >= 42)
            Position(stac);
        else
            Numbers({curve, curve ? 1 : 0}), Real(curve ? 0 : stac);
        Reals({0, 0, 0, 0, 0}), Int32(1), Bool(false);  // no vertical curve
        Reals({0, height});
    }

    // A station of the axis, which the reader has to work out again.
    void Position(double stac) {
        Reals({-1, 0, 0, 0});
        if (v >= 42) UInt16(0), Numbers({AxisId(), 0});
        Int32(1), Real(stac);
    }

    // Its ground is 100 high 5 m to the left, and 101 high 6 m to the right. A railway's has a cant of
    // 40 mm, and at station 30 its track 0.5 m off the axis.
    void Section(int stac) {
        const bool isRailway = m_sample.GetObjectKind() == DesignObjectKind::Railway;
        const int kind = isRailway ? 2 : 1, type = isRailway ? 11001 : 10001;
        if (v >= 49) Int32(v >= 55 ? kind : type);
        if (v >= 41) Base(type, m_road + stac);
        Int32(17);  // named by the user, and with no other ground than its own points
        Texts({stac == 20 ? "Prvi" : "Drugi"});
        Position(stac);
        for (int list = 0; list < (v >= 21 ? 4 : 1); ++list)
            if (list == (v >= 50 ? 2 : 0))
                GroundPoints({{-5, 100, 0}, {6, 101, 0}});
            else
                GroundPoints({{1, 999, 0}});
        Texts({"izmerjen"});
        if (isRailway && v >= 49) Bool(true), Real(0.04), Bool(stac == 30), Real(0.5);
    }

    // Curve labels off, and neighbouring tracks on.
    void Settings() {
        Int32(2);
        for (const auto& [key, value] : {std::pair(10101, 0), std::pair(16000, 1)})
            Numbers({key, key}), UInt8(2), Numbers({value, 0, 0, 0});
    }

    void Project(int id) {
        Base(2001, id, "Projekt");
        Texts({"GUID"});
        if (v <= 17) Int32(77);
        if (v >= 73) Int32(20005);
        Base(2002, id + 1, "Koren");
        Numbers({0, 1, static_cast<int>(m_sample.GetObjectKind())});
        DesignObject(id + 2);
        if (m_ownPart) m_ownPart(*this);
    }

    void TerrainLine() {
        if (v >= 59) return void(m_sample.GetVpZemin().Save(*this));
        if (v >= 23) GroundPoints({{10, 20, 300}});
        if (v >= 29) IsFilled() ? GroundPoints({{40, 102, 0}}) : GroundPoints({});
        GroundPoints({});
        if (v >= 29) Bool(true), Real(12.5);
        if (v >= 51) UInt8(0);
    }

    void GroundPoints(std::initializer_list<AcGePoint3d> points) {
        if (v >= 53) Int32(1);
        Int32(static_cast<int>(points.size()));
        for (const AcGePoint3d& point : points) {
            if (v >= 53) Int32(2);
            Reals({point.x, point.y, point.z});
            Texts({"T1", "mejnik"});
        }
        if (v >= 48) Bool(false);
    }

    void Units() {
        if (v >= 19) Real(1200);
        for (int i = 0; i < (v >= 30 ? 16 : 5); ++i) c_RuMnUnit().Save(*this);
    }

    void Sections(int id) {
        if (v >= 54 && v < 58) SectionList(15);
        if (v < 58) return;
        m_sample.GetPrProfilDefSeznam().Save(*this);
        m_sample.GetPrProfil().Save(*this);
        Numbers({6, id, 0, 70000});  // no element types
        if (v >= 62 && v <= 64) Numbers({1, 0, 1000});
        if (v >= 61) m_sample.GetPrProfilArray().Save(*this);
    }

    // A list of one pair for each number.
    void MarkedPoints(std::initializer_list<int> numbers) {
        for (const int number : numbers) Numbers({1, number, 1});
    }

    void Terrain() {
        if (v >= 53) return void(GetZeminApp()->WriteBody(*this));
        Numbers({0, 0});
        if (v >= 35) Numbers({0, 0});
    }

    const c_RuMnDesignObject& m_sample;
    std::function<void(OldFile&)> m_ownPart;
    int m_road = 0;  // the id of the one that is being written
};
