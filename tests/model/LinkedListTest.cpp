/*
 * Builds a list that owns its elements and walks it by the links in both directions after changes,
 * so that a link set on one side only shows.
 */
#include "model/objects/LinkedList.h"

#include <gtest/gtest.h>

namespace {

struct Letter : c_DbListElement<Letter> {
    explicit Letter(char name) : name(name) {}
    char name;
};

// Forwards by the links, then backwards.
std::string BothWays(const c_DbList<Letter>& list) {
    std::string names;
    for (const Letter* one = list.GetHead(); one; one = one->GetNext()) names += one->name;
    for (const Letter* one = list.GetTail(); one; one = one->GetPrev()) names += one->name;
    return names;
}

TEST(LinkedList, KeepsBothDirectionsInStep) {
    c_DbList<Letter> list;
    Letter* b = list.AddTail(std::make_unique<Letter>('b'));
    // After null means at the end, which makes bd.
    list.InsertAfter(nullptr, std::make_unique<Letter>('d'));
    list.InsertAfter(b, std::make_unique<Letter>('c'));
    list.InsertBefore(b, std::make_unique<Letter>('a'));
    EXPECT_EQ(BothWays(list), "abcddcba");

    // The list hands b over, so the pointer stays valid for the second Remove, which returns null.
    const auto removed = list.Remove(b);
    EXPECT_EQ(BothWays(list), "acddca");
    EXPECT_EQ(removed->GetNext(), nullptr);
    EXPECT_EQ(list.Remove(b), nullptr);
    EXPECT_EQ(list.GetAt(3), nullptr);
    for (const Letter& one : list.Items()) EXPECT_NE(one.name, 'b');
}

}  // namespace
