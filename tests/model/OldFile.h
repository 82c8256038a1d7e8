#pragma once

#include "alignment/body/BodyHatch.h"
#include "alignment/ground/TerrainLine.h"
#include "model/design/DesignObject.h"
#include "model/records/RecordText.h"
#include "model/values/Units.h"
#include "terrain/application/TerrainApplication.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/TableRows.h"
#include "xsection/stations/StationList.h"

// A workspace as that version wrote it, field by field and with the versions as plain numbers, so that a gate
// of the reader that is off by one shows. It has two projects with a road each. Records that carry a version
// of their own are those of `sample`; `ownPart` writes what a kind adds to the design object's record.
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
        if (v >= 63) Texts({"Rob"});
        Reals({0, 0, 0, 0});
    }

    const int v;

private:
    void Project(int id) {
        Base(2001, id, "Projekt");
        Texts({"GUID"});
        if (v <= 17) Int32(77);
        if (v >= 73) Int32(20005);
        Base(2002, id + 1, "Koren");
        Numbers({0, 1, 0});
        Road(id + 2);
    }

    void Road(int id) {
        Base(2003, id, "Cesta");
        Alignment(id + 1);
        Alignment(id + 2);
        if (v >= 63) Int32(1), Alignment(id + 3), Int32(0);
        Int32(0);  // no settings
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
        if (m_ownPart) m_ownPart(*this);
    }

    void TerrainLine() {
        if (v >= 59) return void(m_sample.GetVpZemin().Save(*this));
        if (v >= 23) GroundPoints(1);
        if (v >= 29) GroundPoints(0);
        GroundPoints(0);
        if (v >= 29) Bool(true), Real(12.5);
        if (v >= 51) UInt8(0);
    }

    void GroundPoints(int count) {
        if (v >= 53) Int32(1);
        Int32(count);
        for (int i = 0; i < count; ++i) {
            if (v >= 53) Int32(2);
            Reals({10, 20, 300});
            Texts({"T1", "mejnik"});
        }
        if (v >= 48) Bool(false);
    }

    void Units() {
        if (v >= 19) Real(1200);
        for (int i = 0; i < (v >= 30 ? 16 : 5); ++i) c_RuMnUnit().Save(*this);
    }

    void Sections(int id) {
        if (v >= 54 && v < 58) Real(15), Bool(false), Reals({0, 30, 30, 5}), Int32(0);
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
};
