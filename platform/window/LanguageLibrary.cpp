#include "platform/window/LanguageLibrary.h"

#include "platform/os/ResourceModule.h"
#include "platform/os/ShownNames.h"

#include <QFile>
#include <QResource>
#include <QTranslator>
#include <QXmlStreamReader>

#include <ranges>

namespace {

// The layout of a dialog or menu with its texts in the translator's language. Qt would ask whichever
// translator is installed in the whole program, while each library must speak its own language.
QByteArray TranslateLayout(const QByteArray& layout, const QTranslator& translator) {
    QByteArray result;
    QXmlStreamReader in(layout);
    QXmlStreamWriter out(&result);
    QByteArray form;  // the name of the form, under which its texts were collected
    while (!in.atEnd()) {
        in.readNext();
        const bool isName = form.isEmpty() && in.name() == u"class";
        if (!in.isStartElement() || !(isName || in.name() == u"string")) {
            if (!in.hasError()) out.writeCurrentToken(in);
            continue;
        }
        out.writeStartElement(in.name().toString());
        out.writeAttributes(in.attributes());
        const bool fixed = in.attributes().value("notr") == u"true";
        const QByteArray comment = in.attributes().value("comment").toUtf8();
        const QString text = in.readElementText();
        if (isName) form = text.toUtf8();
        const QString translated =
            isName || fixed ? QString() : translator.translate(form, text.toUtf8(), comment);
        out.writeCharacters(translated.isEmpty() ? text : translated);
        out.writeEndElement();
    }
    return in.hasError() ? QByteArray() : result;
}

class LanguageLibrary : public ResourceModule {
public:
    static std::unique_ptr<ResourceModule> Open(const std::string& path) {
        // A place of its own among the program's resources keeps the files of two libraries apart.
        static int opened = 0;
        const QString file = QString::fromStdString(path);
        const QString root = QString("/language/%1").arg(++opened);
        if (!QResource::registerResource(file, root)) return nullptr;
        std::unique_ptr<LanguageLibrary> library(new LanguageLibrary(file, root));
        return library->LoadTexts() ? std::move(library) : nullptr;
    }
    ~LanguageLibrary() override {
        std::erase(m_open, this);
        QResource::unregisterResource(m_file, m_root);
    }

    // From the library that was opened last, if several have the name.
    static std::string TranslateName(std::string_view stored) {
        const QByteArray source(stored.data(), qsizetype(stored.size()));
        for (const LanguageLibrary* library : m_open | std::views::reverse)
            if (const QString name = library->m_translator.translate("names", source); !name.isEmpty())
                return name.toStdString();
        return {};
    }

    bool LoadText(unsigned number, std::string& text) const override {
        text = m_translator.translate("texts", QByteArray::number(number)).toStdString();
        return !text.empty();
    }

    std::string LoadFile(std::string_view name) const override {
        const QByteArray content = Read(QString::fromUtf8(name.data(), name.size()));
        return (name.ends_with(".ui") ? TranslateLayout(content, m_translator) : content).toStdString();
    }

private:
    LanguageLibrary(const QString& file, const QString& root) : m_file(file), m_root(root) {
        m_open.push_back(this);
    }

    bool LoadTexts() {
        m_texts = Read("texts.qm");
        return m_translator.load(reinterpret_cast<const uchar*>(m_texts.constData()), int(m_texts.size()));
    }

    QByteArray Read(const QString& name) const {
        QFile file(":" + m_root + "/" + name);
        return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
    }

    inline static std::vector<const LanguageLibrary*> m_open;

    QString m_file;
    QString m_root;
    QByteArray m_texts;  // the translator reads from it as long as it lives
    QTranslator m_translator;
};

}  // namespace

void UseLanguageLibraries() {
    SetResourceModuleLoader(LanguageLibrary::Open);
    SetNameTranslator(LanguageLibrary::TranslateName);
}
