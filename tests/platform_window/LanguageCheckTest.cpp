/*
 * Searches the sources as plain text for the numbers, bitmap names and layout texts they use, and
 * looks for their counterparts in the library folders. CodeIn joins the code of some folders into
 * one string, NumbersOfCode and NumbersOfTextEnums draw the numbers out of it, and
 * NumbersMissingIn looks them up among the .ts files, .ui files and bitmaps of one library.
 * TranslationsMissingIn compares that library's own layouts with its English. These helpers only
 * return the gaps as lines of text; the tests turn them into failures. Further tests look at the
 * translations themselves: repeated numbers, keyword lists and the choices in prompts.
 */
#include "platform/editor/input/KeywordList.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QDirIterator>
#include <QMap>
#include <QRegularExpression>
#include <QSet>
#include <QTextStream>
#include <QXmlStreamReader>

#include <algorithm>
#include <set>

// Finds what the code asks its language libraries for and a complete language, Slovenian or English, lacks.
// It reads the sources of both, so that it also speaks for a library that nobody has built yet.
namespace {

// A file that cannot be opened reads as empty text. The XML readers then stop with nothing found,
// so a lost .ts file shows up as missing translations, not as an error of its own.
QString ReadText(const QString& path) {
    QFile file(path);
    return file.open(QIODevice::ReadOnly) ? QString::fromUtf8(file.readAll()) : QString();
}

// Translations of a .ts file by "context/source"; unfinished ones are left out.
QMap<QString, QString> ReadTranslations(const QString& path) {
    QMap<QString, QString> translations;
    const QString content = ReadText(path);
    QXmlStreamReader in(content);
    QString context, source;
    while (!in.atEnd()) {
        in.readNext();
        if (!in.isStartElement()) continue;
        // A context's name precedes its messages and holds until the next context, and a source
        // precedes its translation. Source 102 in the context "texts" therefore gets the key
        // "texts/102".
        if (in.name() == u"name") context = in.readElementText();
        if (in.name() == u"source") source = in.readElementText();
        // Whatever the type attribute says, it excludes the entry, so obsolete and vanished ones
        // are left out too.
        if (in.name() == u"translation" && !in.attributes().hasAttribute("type"))
            translations.insert(context + "/" + source, in.readElementText());
    }
    return translations;
}

// Those of all files of a language in a library's folder.
QMap<QString, QString> TranslationsOf(const QDir& library, const QString& language) {
    // If two files hold the same key, the one read later replaces the other.
    QMap<QString, QString> translations;
    QDirIterator files(library.path(), {"*." + language + ".ts"}, QDir::Files, QDirIterator::Subdirectories);
    while (files.hasNext()) translations.insert(ReadTranslations(files.next()));
    return translations;
}

// The texts of a dialog or menu that have to be translated, as "form/text".
QStringList TextsOfLayout(const QString& path) {
    QStringList texts;
    const QString content = ReadText(path);
    QXmlStreamReader in(content);
    QString form;
    while (!in.atEnd()) {
        in.readNext();
        if (!in.isStartElement()) continue;
        // The first class element names the form. Later ones, such as those of custom widgets,
        // must not replace it, or the keys would no longer fit the contexts in the .ts files.
        if (form.isEmpty() && in.name() == u"class") form = in.readElementText();
        if (in.name() != u"string" || in.attributes().value("notr") == u"true") continue;
        const QString text = in.readElementText();
        // The text is trimmed only to see whether it is blank. It is stored with its spaces,
        // because the key must equal the one from the .ts file exactly.
        if (!text.trimmed().isEmpty()) texts.append(form + "/" + text);
    }
    return texts;
}

// A text counts as translated only under its own form's class name; the same words in another
// form's context do not help. Slovenian is not compared here.
QStringList TranslationsMissingIn(const QDir& library) {
    QStringList missing;
    const QMap<QString, QString> english = TranslationsOf(library, "en");
    for (const char* kind : {"dialogs", "menus"})
        for (const QString& file : QDir(library.filePath(kind)).entryList({"*.ui"}))
            for (const QString& text : TextsOfLayout(library.filePath(QString("%1/%2").arg(kind, file))))
                if (!english.contains(text))
                    missing.append(QString("%1/%2: %3 in English").arg(kind, file, text));
    return missing;
}

// A number is written out or is a constant or enumerator that the same code gives its value.
class NumbersOfCode {
public:
    explicit NumbersOfCode(const QString& code) : m_code(code) {
        // Takes decimal numbers only: 0x1F does not match, since no word ends after its 0.
        static const QRegularExpression constant("\\b([A-Za-z_]\\w*)\\s*=\\s*(\\d+)\\b");
        for (const QRegularExpressionMatch& found : constant.globalMatch(code)) {
            const QString name = found.captured(1), number = found.captured(2);
            // Of a name that several files give different values, nothing can be said.
            m_constants.insert(name, m_constants.value(name, number) == number ? number : "several");
        }
    }

    // Those that a function gets as its argument of that place, counted from 0; -1 is the last one.
    QSet<QString> givenTo(const QString& function, int place) const {
        QSet<QString> numbers;
        // The name goes into the pattern unescaped, so it may hold alternatives, but their group
        // must be non-capturing or captured(1) would no longer be the arguments. These end at the
        // first parenthesis, brace or semicolon, so a nested call cuts the list short.
        const QRegularExpression call("\\b" + function + "\\s*[({]([^(){};]*)");
        for (const QRegularExpressionMatch& found : call.globalMatch(m_code)) {
            const QStringList arguments = found.captured(1).split(',');
            // With two arguments, place -1 becomes index 1. A place that the call does not have
            // gives an empty text, which is then no number.
            const QString argument = arguments.value(place < 0 ? arguments.size() + place : place);
            const QString name = argument.section("::", -1).trimmed();
            // "TextNumber::AskPoint" is cut to "AskPoint" and becomes 102 through the constants. A
            // written number passes unchanged, and an unknown name stays a name and is skipped
            // below.
            const QString number = m_constants.value(name, name);
            if (QRegularExpression("^\\d+$").match(number).hasMatch()) numbers.insert(number);
        }
        return numbers;
    }

private:
    QString m_code;
    QMap<QString, QString> m_constants;
};

// An enum whose name ends in "Text" counts as if each of its numbers were used.
QSet<QString> NumbersOfTextEnums(const QString& code) {
    // Excluding the semicolon keeps a forward declaration from running on into the next brace. A
    // plain enum does not match.
    static const QRegularExpression table(R"(enum class \w+Text\b[^{;]*\{([^}]*))");
    // Only enumerators with a written value are counted.
    static const QRegularExpression enumerator(R"(=\s*(\d+))");
    QSet<QString> numbers;
    for (const QRegularExpressionMatch& found : table.globalMatch(code))
        for (const QRegularExpressionMatch& one : enumerator.globalMatch(found.captured(1)))
            numbers.insert(one.captured(1));
    return numbers;
}

QStringList NumbersMissingIn(const QDir& library, const QString& code) {
    QStringList missing;
    const NumbersOfCode numbers(code);
    // The text number is the last argument of the string loaders but the first of the message
    // boxes.
    const QSet<QString> texts = numbers.givenTo("Load(?:Zemin|Ruvi)String", -1) +
                                numbers.givenTo("(?:Zemin|Ruvi)MessageBox", 0) + NumbersOfTextEnums(code);
    for (const char* language : {"sl", "en"}) {
        const auto known = TranslationsOf(library, language);
        for (const QString& number : texts)
            if (!known.contains("texts/" + number))
                missing.append(QString("text %1 in %2").arg(number, language));
    }
    // A class head such as "A : Dialog { A()" matches as well, but yields only the name A, which
    // is no number. Names that merely end in Dialog are kept out by the word boundary.
    for (const QString& number : numbers.givenTo("Dialog", 0))
        if (!library.exists(QString("dialogs/%1.ui").arg(number))) missing.append("dialog " + number);
    for (const QString& number : numbers.givenTo("LoadMenu", 0))
        if (!library.exists(QString("menus/%1.ui").arg(number))) missing.append("menu " + number);
    // Names of bitmaps often stand in tables.
    static const QRegularExpression bitmap("\"(BITMAP_\\w+)\"");
    // A file of that name with any extension will do.
    for (const QRegularExpressionMatch& found : bitmap.globalMatch(code))
        if (QDir(library.filePath("bitmaps")).entryList({found.captured(1) + ".*"}).isEmpty())
            missing.append("bitmap " + found.captured(1));
    // The sets have no fixed order, so without sorting the result could not be compared with a
    // written list.
    missing.sort();
    return missing;
}

// The tests read below this folder while they run, so the source tree must be present then.
const QDir sources(RUVI_SOURCE_DIR);

// Joining the files lets a constant from a header resolve in a call elsewhere. A folder that does
// not exist adds nothing and raises no failure, so the names passed in must match the tree.
QString CodeIn(const QStringList& folders) {
    QString code;
    for (const QString& folder : folders) {
        QDirIterator files(sources.filePath(folder), {"*.h", "*.cpp"}, QDir::Files,
                           QDirIterator::Subdirectories);
        while (files.hasNext()) code += ReadText(files.next());
    }
    return code;
}

}  // namespace

TEST(LanguageCheck, FindsWhatALanguageLacks) {
    const QString code = R"(
        enum TextNumber { AskPoint = 102, OnlyHere = 103 };
        constexpr int SurfaceDialog = 214;
        LoadZeminString(text, TextNumber::AskPoint), LoadZeminString(text, OnlyHere), LoadZeminString(text, 999);
        ZeminMessageBox(998, buttons, -1), ZeminMessageBox(number, 997, -1);
        class A : Dialog { A() : Dialog(SurfaceDialog) {} }; class B : Dialog { B() : Dialog(215, parent) {} };
        LoadMenu(212, 3), LoadMenu(213, 0);
        const char* names[] = {"BITMAP_POINT", "BITMAP_NONE"};)";
    // Number 103 stands only in the Slovenian sample, so it lacks just English, while 998 and 999
    // lack both. 997 is not reported, being the second argument of a message box whose first is a
    // variable.
    EXPECT_EQ(NumbersMissingIn(sources.filePath("tests/platform_window/language"), code),
              QStringList({"bitmap BITMAP_NONE", "dialog 215", "menu 213", "text 103 in en", "text 998 in en",
                           "text 998 in sl", "text 999 in en", "text 999 in sl"}));
}

// Add a module here together with its library.
TEST(LanguageCheck, EveryModuleFindsItsTextsInCompleteLanguages) {
    const std::pair<const char*, QStringList> modules[] = {
        {"terrain", {"terrain"}},
        {"design", {"model", "alignment", "xsection", "road", "app", "xsedit", "railway", "river"}}};
    for (const auto& [module, folders] : modules) {
        const QDir library(sources.filePath(QString("resources/%1").arg(module)));
        const QStringList missing =
            NumbersMissingIn(library, CodeIn(folders)) + TranslationsMissingIn(library);
        EXPECT_TRUE(missing.isEmpty()) << module << ": " << missing.join("\n").toStdString();
    }
}

// Two changes that meet may both have taken the next one.
TEST(LanguageCheck, ANumberStandsForOneText) {
    // Searches the raw text because ReadTranslations would merge repeated numbers under one key
    // and hide them.
    static const QRegularExpression numbered("<source>(\\d+)</source>");
    for (const char* module : {"resources/terrain", "resources/design/texts"})
        for (const char* language : {"*.sl.ts", "*.en.ts"}) {
            // Starts anew for each language but spans all its files in the folder, so a number may
            // not recur in a second file either.
            QSet<QString> numbers;
            QDirIterator files(sources.filePath(module), {language}, QDir::Files);
            while (files.hasNext()) {
                const QString path = files.next(), content = ReadText(path);
                for (const QRegularExpressionMatch& found : numbered.globalMatch(content)) {
                    EXPECT_FALSE(numbers.contains(found.captured(1)))
                        << found.captured().toStdString() << " in " << path.toStdString();
                    numbers.insert(found.captured(1));
                }
            }
            // Keeps the test from passing on nothing when a folder or file pattern no longer fits.
            EXPECT_FALSE(numbers.isEmpty()) << module;
        }
}

// Scripts type these after "_" in either language, and the code compares with them.
TEST(LanguageCheck, TheProgramsOwnKeywordsAreTheSameInBothLanguages) {
    for (const char* module : {"resources/terrain", "resources/design"}) {
        const auto slovenian = TranslationsOf(sources.filePath(module), "sl");
        const auto english = TranslationsOf(sources.filePath(module), "en");
        for (const QString& number : english.keys()) {
            if (!english[number].contains(" _ ")) continue;
            // The keywords shared by both languages follow the last " _ ". A number that Slovenian
            // lacks gives an empty text here and so fails the comparison.
            const auto known = [&](const auto& texts) { return texts[number].section(" _ ", -1).trimmed(); };
            EXPECT_EQ(known(english).toStdString(), known(slovenian).toStdString()) << number.toStdString();
            // Equal counts of spaces mean equally many words on both sides, so each translated
            // keyword has its partner.
            EXPECT_EQ(english[number].section(" _ ", 0, 0).count(' '), known(english).count(' '))
                << number.toStdString();
        }
    }
}

// The command line parts a prompt's choices at the slashes, and a click on one types its capitals.
TEST(LanguageCheck, EveryChoiceOfAPromptCanBeClicked) {
    static const QRegularExpression choices(R"(\[([^\]]*[A-Z][^\]]*)\])"), small("[^A-Z/]");
    for (const char* module : {"resources/terrain", "resources/design"})
        for (const char* language : {"sl", "en"}) {
            const QStringList texts = TranslationsOf(sources.filePath(module), language).values();
            const QStringList keywordLists = texts.filter(" _ ");
            for (const QString& text : texts) {
                const QRegularExpressionMatch offered = choices.match(text);
                if (!offered.hasMatch()) continue;
                // "[Undo/Close]" becomes "U/C" and so the clicks "U" and "C".
                const QStringList clicks = offered.captured(1).remove(small).split('/');
                const auto takesAll = [&](const QString& words) {
                    const KeywordList keywords(words.toStdString());
                    std::set<std::optional<std::string>> chosen;
                    for (const QString& click : clicks) chosen.insert(keywords.match(click.toStdString()));
                    // Each click must find a keyword, and no two the same one. "[Open/Offset]"
                    // gives "O" twice, so the set holds one entry for two clicks and the list is
                    // refused.
                    return !chosen.contains(std::nullopt) && std::ssize(chosen) == clicks.size();
                };
                // Nothing here ties a prompt to its keyword list, so one list of the same library
                // and language that takes all its clicks is enough.
                EXPECT_TRUE(std::ranges::any_of(keywordLists, takesAll)) << text.toStdString();
            }
        }
}

TEST(LanguageCheck, NoSlovenianPromptStandsInTheCode) {
    // In source text a line break is still a backslash and an n, hence the doubled backslash in a
    // raw string.
    static const QRegularExpression prompt(R"re("(\\n)?(Izberi|Vnesi|Vpisi|Podaj|Ni) [^"]*")re");
    const QString code = CodeIn(
        {"host", "terrain", "model", "alignment", "xsection", "road", "app", "xsedit", "railway", "river"});
    for (const QRegularExpressionMatch& found : prompt.globalMatch(code))
        ADD_FAILURE() << found.captured().toStdString() << " belongs in a language library";
}
