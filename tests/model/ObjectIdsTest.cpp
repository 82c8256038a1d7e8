/*
 * Checks how objects enter the current ObjectMap under their ids, how references find them through
 * it, and how ids are changed for pasted objects. Each test starts with a fresh map, and numbers
 * are given per map, so equal ids can occur in two of them.
 */
#include "model/objects/IdRemap.h"

#include <gtest/gtest.h>

namespace {

struct Holder : c_RuMnBaseObject {
    Holder() : c_RuMnBaseObject(ObjectType::Folder) {}
    bool Save(RecordWriter& out) const override { return c_RuMnBaseObject::Save(out) && others.Save(out); }
    bool Load(RecordReader& in) override { return c_RuMnBaseObject::Load(in) && others.Load(in); }

    c_RuMnObjectsRefList others;
};

struct ObjectIds : testing::Test {
    ~ObjectIds() override { SetCurrentObjectMap(before); }

    std::shared_ptr<ObjectMap> before = SetCurrentObjectMap(std::make_shared<ObjectMap>());
};

TEST_F(ObjectIds, AReferenceOutlivesItsObjectAndACopyOfIt) {
    auto object = std::make_unique<Holder>();
    const c_RuMnObjectRef reference(object.get());
    EXPECT_EQ(reference.GetId().GetId(), 2u);
    // The copy gets an id of its own, and its end must not take away the entry of the original.
    EXPECT_NE(Holder(*object).GetId(), object->GetId());
    EXPECT_EQ(reference.GetObjectPtr(), object.get());
    object.reset();
    EXPECT_EQ(reference.GetObjectPtr(), nullptr);
}

TEST_F(ObjectIds, AnObjectLeavesOnlyItsOwnEntryInItsOwnWorkspace) {
    auto first = std::make_unique<Holder>();
    RecordWriter out;
    first->Save(out);
    Holder twin;
    RecordReader in(out.Data());
    ASSERT_TRUE(twin.Load(in));
    // twin was loaded under the same id and holds the entry now, so the end of first must leave
    // it.
    first.reset();
    EXPECT_EQ(FindObject(twin.GetId()), &twin);

    SetCurrentObjectMap(std::make_shared<ObjectMap>());
    auto ofOldWorkspace = std::make_unique<Holder>();
    SetCurrentObjectMap(std::make_shared<ObjectMap>());
    const Holder ofNewWorkspace;
    ASSERT_EQ(ofOldWorkspace->GetId(), ofNewWorkspace.GetId());
    // Its id also exists in the map that is current now, where the entry belongs to
    // ofNewWorkspace.
    ofOldWorkspace.reset();
    EXPECT_EQ(FindObject(ofNewWorkspace.GetId()), &ofNewWorkspace);
}

TEST_F(ObjectIds, ARemapRenumbersReferencesWithinWhatWasReadWhereverTheyMoved) {
    Holder source;
    const Holder stranger;
    source.others.emplace_back(&source);
    source.others.emplace_back(&stranger);
    RecordWriter out;
    source.Save(out);

    // Must exist before Load so that it learns of what is read; Apply then renumbers it.
    ObjectIdRemap remap;
    Holder pasted;
    RecordReader in(out.Data());
    ASSERT_TRUE(pasted.Load(in));
    // Growing to 100 moves the references in memory between Load and Apply.
    pasted.others.resize(100);
    remap.Apply();
    EXPECT_EQ(pasted.others[0].GetObjectPtr(), &pasted);
    EXPECT_EQ(pasted.others[1].GetObjectPtr(), &stranger);
    EXPECT_EQ(FindObject(source.GetId()), &source);
}

}  // namespace
