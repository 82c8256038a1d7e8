#pragma once

#include "platform/database/objects/ObjectId.h"
#include "platform/geometry/Points.h"
#include "platform/os/Record.h"

#include <cstdint>
#include <numbers>
#include <string>
#include <string_view>
#include <vector>

class AcDbEntity;
class AcDbObject;

// What the database answers. Numbers are given where modules store, compare or print them.
enum class ErrorStatus {
    eOk = 0,
    eFailed = 1,
    eNotFound = 2,
    eWasErased = 3,
    eWrongDatabase = 4,
    eDuplicateName = 5,
    eInvalidInput = 6,
    eInvalidDxfCode = 50,
    eBadDxfSequence = 52,
    eWasOpenForWrite = 83,
    eDamagedRecord = 90,
};

// Files an object's binary record, for a drawing file or a copy; undo notes what a file would hold. Which way
// it goes is up to the object's operation that holds it: dwgOutFields writes, dwgInFields reads.
class AcDbDwgFiler {
public:
    enum class Type { File, Copy };

    AcDbDwgFiler(Type type, AcDbDatabase& database, RecordWriter& out);
    AcDbDwgFiler(Type type, AcDbDatabase& database, RecordReader& in);

    Type filerType() const { return m_type; }
    AcDbDatabase& database() const { return m_database; }

    // The record itself, for fields without references.
    RecordWriter& out() const { return *m_out; }
    RecordReader& in() const { return *m_in; }

    // A reference that doesn't keep its object alive. Read back it names the same object, though that may
    // not be read yet, or be gone.
    void writeSoftPointerId(const AcDbObjectId& id);
    AcDbObjectId readSoftPointerId();

    ErrorStatus filerStatus() const;

private:
    Type m_type;
    AcDbDatabase& m_database;
    RecordWriter* m_out = nullptr;
    RecordReader* m_in = nullptr;
};

// One group of a drawing file: a code, which also says what kind of value it has, and the value's text.
struct DxfItem {
    int code = 0;
    std::string_view text;
    bool* isNoNumber = nullptr;  // where a reader learns that a real is none: "3O2.5" mustn't pass for 3

    double real() const;
    std::int32_t integer() const;
    AcDbHandle handle() const;
    // Radians; files hold degrees.
    double angle() const { return real() * (std::numbers::pi / 180); }
    // True, and the coordinate set, when the item is one of the point whose groups begin with that code.
    bool isOfPoint(int pointCode, AcGePoint3d& point) const;
};

inline bool DxfItem::isOfPoint(int pointCode, AcGePoint3d& point) const {
    double* const coordinate = code == pointCode        ? &point.x
                               : code == pointCode + 10 ? &point.y
                               : code == pointCode + 20 ? &point.z
                                                        : nullptr;
    if (coordinate) *coordinate = real();
    return coordinate != nullptr;
}

// Files an object's groups in a drawing file. An object reads no further than its own record.
//
// Some groups name an entry of a table where others hold a handle: 2 a block, 3 a dimension style, 6 a
// linetype, 7 a text style, 8 a layer. Objects hold ids for them all: readObjectId and writeItem know which
// code stands for what.
class AcDbDxfFiler {
public:
    virtual ~AcDbDxfFiler() = default;

    virtual AcDbDatabase& database() const = 0;

    // Reading. readItem gives false at the end of the record; the text is good until the next call.
    virtual bool readItem(DxfItem& item) = 0;
    virtual void pushBackItem() = 0;
    // True, and the marker taken, when the next item begins the subclass of that name.
    virtual bool atSubclassData(std::string_view name) = 0;
    // A name that the drawing lacks makes the entry.
    virtual AcDbObjectId readObjectId(const DxfItem& item) = 0;
    // Reads the whole record into an object: what its dxfInFields leaves goes through its takeItem.
    virtual ErrorStatus readObject(AcDbObject& object) = 0;
    // Keeps an item that the class doesn't know, to be written back in the same subclass.
    virtual void keepItem(AcDbObject& object, const DxfItem& item) = 0;

    // Writing. Reals come back to the last bit.
    virtual void writeItem(int code, std::string_view text) = 0;
    virtual void writeItem(int code, std::int32_t value) = 0;
    virtual void writeItem(int code, double value) = 0;
    virtual void writeItem(int code, const AcDbObjectId& id) = 0;
    void writeItem(int code, const char* text) { writeItem(code, std::string_view(text)); }
    // What every record begins with: its handle and its owner.
    virtual void writeOwnership(const AcDbObject& object) = 0;
    // For AcDbEntity::writeFollowers: begins a record after the entity's own, or writes a whole object as
    // one.
    virtual void beginFollower(std::string_view dxfName) = 0;
    virtual void writeFollower(const AcDbEntity& follower) = 0;
    // The two or three groups of a point: code, code + 10, code + 20.
    void writePoint(int code, const AcGePoint2d& point);
    void writePoint(int code, const AcGePoint3d& point);
    // In degrees, without the digits that come from turning them into radians and back.
    void writeAngle(int code, double radians);

    // The first error counts; its message is shown to the user with the line of the file.
    virtual void setError(ErrorStatus status, std::string_view message) = 0;
    virtual ErrorStatus filerStatus() const = 0;
};
