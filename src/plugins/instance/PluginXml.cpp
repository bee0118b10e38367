#include "plugins/instance/PluginXml.h"

#include <QDomElement>
#include <QTextCodec>

#include <pugixml.hpp>

namespace pluginxml {

namespace {

bool parse(const QByteArray& text, pugi::xml_encoding encoding, pugi::xml_document& document)
{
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
    return !codec || codec->mibEnum() == Utf8 ||
           parse(codec->toUnicode(text).toUtf8(), pugi::encoding_utf8, document);
}

void copyElement(const QDomElement& element, pugi::xml_node& parent)
{
    pugi::xml_node copy = parent.append_child(element.tagName().toUtf8().constData());
    const QDomNamedNodeMap attributes = element.attributes();
    for (int i = 0; i < attributes.count(); ++i) {
        const QDomNode attribute = attributes.item(i);
        copy.append_attribute(attribute.nodeName().toUtf8().constData())
            .set_value(attribute.nodeValue().toUtf8().constData());
    }
    for (QDomElement child = element.firstChildElement(); !child.isNull(); child = child.nextSiblingElement())
        copyElement(child, copy);
}

QString attribute(const pugi::xml_node& element, const char* name)
{
    return QString::fromUtf8(element.attribute(name).value());
}

bool isTag(const pugi::xml_node& element, const char* tag)
{
    return qstricmp(element.name(), tag) == 0;
}

} // namespace pluginxml
