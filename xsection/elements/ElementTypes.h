#pragma once

#include "xsection/elements/ElementTypeId.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>

// A named kind of line in a cross section (the ground, the asphalt, a slope) and how it is drawn.
struct c_RuMnPrElemTip {
    c_RuMnPrElemTipId id;
    std::string name;  // unique in its map, by which it is found there: see Rename
    std::string layer;
    std::int32_t colour = 0;  // that the layer gets when it is made

    virtual ~c_RuMnPrElemTip() = default;
    virtual bool IsAreaType() const { return false; }
    // What the user knows it as.
    std::string ShownName() const;
    // Whether it was made for a description that the user has placed.
    bool IsUserDescription() const;

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
};

// The type of an area or a length that is measured.
struct c_RuMnPrPovrsinaTip : c_RuMnPrElemTip {
    bool IsAreaType() const override { return true; }
};

// The element types of one design object. A pointer to a type holds until the map is emptied or read.
class c_RuMnPrElemTipMap {
public:
    // Types that are made while an old design object is read, before its map is, are numbered from here on
    // and outlive the reading of the map.
    static constexpr std::int32_t FirstNumberWhileReading = 0x7FFF0000;
    // Numbers up to this one are left to the types of old files.
    static constexpr std::int32_t LastNumberOfOldMaps = 65535;

    // Makes the design object the owner and adds the types that every design object has.
    void InstallDefaultTypes(const c_RuMnBaseObject* designObject);

    // A type that has the name already is taken as it is.
    c_RuMnPrElemTipId GetOrAddType(std::string_view name, std::string_view layer, int colour);
    c_RuMnPrElemTipId GetOrAddAreaType(std::string_view name, std::string_view layer, int colour);
    // A new type each time: every description needs one of its own.
    c_RuMnPrElemTipId AddUserDescriptionType();

    // To a name that no other type has.
    void Rename(c_RuMnPrElemTip& type, std::string_view name);

    // Null when there is none. Letter case counts.
    c_RuMnPrElemTip* FindById(const c_RuMnPrElemTipId& id) const;
    c_RuMnPrElemTip* FindByName(std::string_view name) const;
    // The one with the lowest number.
    const c_RuMnPrElemTip* FindFirstOnLayer(std::string_view layer) const;
    // Appends them in the order of their numbers.
    void GetAllIds(c_RuMnPrElemTipIdArray& ids) const;

    void DeleteAll();

    // For a design object whose id has changed: the map and all its types name it from now on.
    void SetOwner(const c_RuMnBaseObject* designObject);
    // A new type gets the first free number after this one.
    std::int32_t GetLastNumber() const { return m_lastNumber; }
    void SetLastNumber(std::int32_t number) { m_lastNumber = number; }

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);

private:
    std::int32_t NextNumber();
    c_RuMnPrElemTipId AddNew(std::unique_ptr<c_RuMnPrElemTip> type, std::int32_t number,
                             std::string_view name, std::string_view layer, int colour);
    void Enter(std::unique_ptr<c_RuMnPrElemTip> type);
    void ForgetName(const c_RuMnPrElemTip& type);
    void AddDescriptionTypes(std::size_t count);
    void DeleteBelow(std::int32_t number);

    c_RuMnObjectRef m_owner;
    std::int32_t m_lastNumber = 0;
    std::map<std::int32_t, std::unique_ptr<c_RuMnPrElemTip>> m_byNumber;
    std::unordered_map<std::string_view, c_RuMnPrElemTip*> m_byName;  // the keys are the types' own names
};

// A few file versions kept the area types in a map of their own. Nothing of it is used any more.
struct c_RuMnPrPovrsinaTipMap_Obsolate {
    // Reads past the record.
    bool Load(RecordReader& in);
};
