#pragma once

#include <string>
#include <vector>

class AcDbObjectId;

// What a label's block says beside its values: its attribute definitions with a default text whose tags begin
// with "NAPIS_". That of the value "R" is tagged "NAPIS_R", and is left out where there is no such value.
class LabelCaptions {
public:
    using Texts = std::vector<std::string>;

    LabelCaptions() = default;
    explicit LabelCaptions(const AcDbObjectId& block);

    // Behind the tags and their values.
    void AddTo(Texts& tags, Texts& values) const;

private:
    Texts m_tags;
    Texts m_texts;
};
