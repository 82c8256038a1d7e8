// The user names the type of a new element or area.

#include "host/drawing/Colours.h"
#include "host/drawing/DrawingUtilities.h"
#include "host/prompts/ResourceGuard.h"
#include "platform/database/tables/SymbolTables.h"
#include "platform/editor/input/UserDialogs.h"
#include "road/ui/editors/EditorTexts.h"
#include "road/ui/shared/Questions.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/profile/Profile.h"
#include "xsection/route/LineNames.h"
#include "xsection/route/SectionedRoute.h"
#include "xsedit/elements/ElementCommands.h"
#include "xsedit/elements/ElementTexts.h"
#include "xsedit/sections/SectionChanges.h"

namespace {

struct TypeLook {
    std::string layer;
    int colour;
};

// A name that is free, or that of a type of the same use: what is measured and what is drawn can't share one.
std::optional<std::string> AskName(const Wording& prompt, const c_RuMnPrElemTipMap& types, bool ofArea) {
    std::string name;
    // Esc and an empty answer both end the loop without a name; a name of the other use is
    // reported and asked for again.
    while (ResGuardGetString(true, prompt, name) == RTNORM && !name.empty()) {
        const c_RuMnPrElemTip* const type = types.FindByName(name);
        // The caller isn't told which of the two cases it was, so it looks the name up again.
        if (!type || type->IsAreaType() == ofArea) return name;
        ReportFailure(ofArea ? LoadRuviString(AreaText::NameOfLine)
                             : LoadRuviString(ElementText::NameOfArea));
    }
    return std::nullopt;
}

// Proposes a layer derived from the type's name and asks until the answer can name a record. None
// when the user cancels.
std::optional<std::string> AskLayer(const Wording& label, const std::string& typeName) {
    const std::string proposed = MakeNameOfRecord(typeName);
    for (;;) {
        std::string layer;
        const int status = ResGuardGetString(true, FormatText("%s <%s>:", label.c_str(), proposed), layer);
        // RTNONE is a bare Enter, which takes the proposal below; other statuses give up.
        if (status != RTNORM && status != RTNONE) return std::nullopt;
        if (layer.empty()) layer = proposed;
        if (IsNameOfRecord(layer)) return layer;
        Tell(ElementText::BadLayer);
    }
}

// Both answers are needed: cancelling either the layer or the colour yields nothing, so no type is
// made with half a look.
std::optional<TypeLook> AskLook(const Wording& layerLabel, const std::string& typeName) {
    const auto layer = AskLayer(layerLabel, typeName);
    if (!layer) return std::nullopt;
    const auto colour = GetUserDialogs().chooseColour({Colour::White, Colour::White, false});
    if (!colour) return std::nullopt;
    return TypeLook{*layer, *colour};
}

}  // namespace

// Gives a null id whenever the user backs out. The map is changed only at the end, once name,
// layer and colour are all known.
c_RuMnPrElemTipId AskPrElemTip(c_RuMnPrElemTipMap& types) {
    const auto name = AskName(ElementText::TypeName, types, false);
    if (!name) return {};
    if (const c_RuMnPrElemTip* type = types.FindByName(*name)) {
        const std::string question = FormatText(LoadRuviString(ElementText::UseType), *name);
        // Anything but Da, a cancelled question included, leaves the type unused. An accepted one
        // keeps its own layer and colour, which aren't asked for.
        return AskKeyword({question.c_str(), ElementText::YesNoKeywords}).Is("Da") ? type->id
                                                                                   : c_RuMnPrElemTipId();
    }
    const auto look = AskLook(ElementText::Layer, *name);
    return look ? types.GetOrAddType(*name, look->layer, look->colour) : c_RuMnPrElemTipId();
}

c_RuMnPrElemTipId AskPrAreaTip(c_RuMnPrElemTipMap& types) {
    const auto name = AskName(AreaText::TypeName, types, true);
    if (!name) return {};
    // Unlike for elements, an existing area type is taken without a question.
    if (const c_RuMnPrElemTip* type = types.FindByName(*name)) {
        Tell(AreaText::TypeIsUsed);
        return type->id;
    }
    const auto look = AskLook(AreaText::Layer, *name);
    return look ? types.GetOrAddAreaType(*name, look->layer, look->colour) : c_RuMnPrElemTipId();
}

// The type must already be in the route's map, as its name is read from there. Tells the user the
// reason before it returns false.
bool CheckTypeIsFree(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    const SectionedRoute* const route = profile.GetDesignObject();
    // Additional lines are matched by name and not by id. Without a route this test is skipped.
    if (route && HasAdditionalLine(*route, route->GetPrElemTipMap().FindById(type)->name)) {
        Tell(EditorText::NameIsInSections);
        return false;
    }
    if (!profile.FindTmplElement(type)) return true;
    const c_RuMnPrElement* const element = FindForEditing(profile, type);
    // A type with a template element still counts as free if the section's element is the user's
    // own and not calculated. Where FindForEditing gives null, it is taken.
    if (element && !element->IsCalculated() && IsOfUser(profile, type)) return true;
    Tell(ElementText::TypeIsTaken);
    return false;
}
