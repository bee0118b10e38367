/*
 * Parses XML into a pugixml document whose strings are UTF-8, which attribute() relies on. read()
 * may parse twice, since the declared encoding is known only after the first pass.
 */
#include "platform/XmlText.h"

#include <QTextCodec>

#include <pugixml.hpp>

namespace platform::xml {

namespace {

bool parse(const QByteArray& text, pugi::xml_encoding encoding, pugi::xml_document& document)
{
    // pugixml drops the declaration by default, but read() needs it to find the encoding.
    return document.load_buffer(text.constData(), size_t(text.size()),
                                pugi::parse_default | pugi::parse_declaration, encoding);
}

} // namespace

bool read(const QByteArray& text, pugi::xml_document& document)
{
    if (!parse(text, pugi::encoding_auto, document))
        return false;
    // pugixml has read text in other encodings than Unicode as UTF-8, so it is converted and parsed again.
    constexpr int Utf8 = 106;
    const QTextCodec* const codec =
        QTextCodec::codecForName(document.child("xml").attribute("encoding").value());
    // Without a known codec, the first result stands. The converted text still declares its old
    // encoding, so UTF-8 is passed explicitly.
    return !codec || codec->mibEnum() == Utf8 ||
           parse(codec->toUnicode(text).toUtf8(), pugi::encoding_utf8, document);
}

QString attribute(const pugi::xml_node& element, const char* name)
{
    return QString::fromUtf8(element.attribute(name).value());
}

bool isTag(const pugi::xml_node& element, const char* tag)
{
    return qstricmp(element.name(), tag) == 0;
}

} // namespace platform::xml
