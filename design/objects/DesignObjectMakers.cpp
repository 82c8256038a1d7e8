/*
 * Keeps one table from kind to maker function, filled by registering and read by MakeDesignObject.
 */
#include "design/objects/DesignObjectMakers.h"

#include "design/objects/DesignObject.h"

#include <map>
#include <utility>

namespace {

std::map<DesignObjectKind, DesignObjectMaker>& Makers() {
    // Made on first use, so a registration that runs during static initialisation in another
    // source finds it ready.
    static std::map<DesignObjectKind, DesignObjectMaker> makers;
    return makers;
}

}  // namespace

DesignObjectMaker RegisterDesignObjectKind(DesignObjectKind kind, DesignObjectMaker make) {
    return std::exchange(Makers()[kind], make);
}

std::unique_ptr<c_RuMnDesignObject> MakeDesignObject(DesignObjectKind kind, c_RuMnFolderOfObjects* parent) {
    const auto found = Makers().find(kind);
    // A kind that was taken out leaves a null entry behind, hence the second test.
    return found != Makers().end() && found->second ? found->second(parent) : nullptr;
}
