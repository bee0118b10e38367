/*
 * Reads an XML element into a builder and its children into a tree of sub-builders. The tag
 * selects the class; then the attributes are read and checked before the children are parsed in
 * the same way. Attributes that match a Qt property are left to parseElementAttr(), and the others
 * go into m_params. Lengths are scaled while they are read, so layout code can add them up
 * directly. When drawing, skeletonParam() hands these values to the functions of
 * KLumioWaitingPathBase.
 */
#include "ui/composite/waiting/KLumioWaitingPathBuilderBase.h"

#include "ui/composite/waiting/KLumioWaitingPathBuilders.h"
#include "ui/composite/waiting/KLumioWaitingPathHelper.h"
#include "ui/draw/Scaling.h"

#include <pugixml.hpp>

using KLumioWaitingPathHelper::scaledLength;

namespace {

constexpr int UsualRadius = 2;
constexpr int UsualSpacing = 8;
// The only parameter that isn't a length.
constexpr char CountParam[] = "columnPerRow";

using Builder = KLumioWaitingPathBuilderBase;
using Create = std::unique_ptr<Builder> (*)(QObject* parent);

// Gives all constructors the same signature, so that plain function pointers to them fit in one
// table.
template<typename T>
std::unique_ptr<Builder> make(QObject* parent)
{
    return std::make_unique<T>(parent);
}

} // namespace

// The second radius and the row spacing copy members declared before them, so the order of the
// declarations matters.
KLumioWaitingPathBuilderBase::KLumioWaitingPathBuilderBase(QObject* parent)
    : QObject(parent)
    , m_xRadius(Scaling::dpiScaled(UsualRadius))
    , m_yRadius(m_xRadius)
    , m_columnSpacing(scaledLength(UsualSpacing))
    , m_rowSpacing(m_columnSpacing)
{}

KLumioWaitingPathBuilderBase::~KLumioWaitingPathBuilderBase() = default;

std::unique_ptr<Builder> KLumioWaitingPathBuilderBase::create(const QString& tag, QObject* parent)
{
    static const QHash<QString, Create> builders = {
        {"AdaptiveRow", make<KLumioAdaptiveRowBuilder>}, {"AdaptiveTable", make<KLumioAdaptiveTableBuilder>},
        {"Column", make<KLumioColumnBuilder>},           {"FixedRow", make<KLumioFixedRowBuilder>},
        {"Separator", make<KLumioSeparatorBuilder>},
    };
    // Tags are case-sensitive. An unknown tag gives a null function pointer.
    const Create create = builders.value(tag);
    return create ? create(parent) : nullptr;
}

// Reading.

bool KLumioWaitingPathBuilderBase::parseBuilder(const pugi::xml_node& element)
{
    parseAttributes(element);
    if (!checkParams())
        return false;
    for (const pugi::xml_node child : element.children()) {
        // The child has this builder as its QObject parent while the unique_ptr holds it. If it is
        // refused, the unique_ptr deletes it, which also detaches it from the parent; if accepted,
        // release() leaves it to the parent. A refused child doesn't make this element invalid.
        auto builder = create(QString::fromUtf8(child.name()), this);
        if (builder && isSubBuilderMatchRule(builder.get()) && builder->parseBuilder(child))
            m_subBuilders.append(builder.release());
    }
    return true;
}

void KLumioWaitingPathBuilderBase::parseAttributes(const pugi::xml_node& element)
{
    for (const pugi::xml_attribute attribute : element.attributes()) {
        const QString name = QString::fromUtf8(attribute.name());
        const QString value = QString::fromUtf8(attribute.value());
        if (name == "columnWidthLst") {
            parseColumnWidthList(value);
        } else if (name == "alignment") {
            // Another value sets nothing, and createAdaptiveRow() then aligns left.
            if (value == "alignleft")
                m_params[name] = KLumioWaitingSkeletonParam::AlignLeft;
            else if (value == "alignhcenter")
                m_params[name] = KLumioWaitingSkeletonParam::AlignHCenter;
        } else if (metaObject()->indexOfProperty(attribute.name()) < 0) {
            m_params[name] = name == CountParam ? value.toInt() : scaledLength(value.toInt());
        }
    }
    KLumioWaitingPathHelper::parseElementAttr(this, element);
}

void KLumioWaitingPathBuilderBase::parseColumnWidthList(const QString& text)
{
    // Set even if no width is usable. The row then counts as having a list, and an empty list
    // draws nothing. For example, "40, 0, 60" keeps 40 and 60, each scaled.
    m_hasWidthList = true;
    m_widths.clear();
    for (const QString& piece : QString(text).remove(' ').split(',')) {
        if (const int width = piece.toInt(); width >= 1)
            m_widths.append(scaledLength(width));
    }
}

bool KLumioWaitingPathBuilderBase::checkParams() const
{
    for (auto param = m_params.begin(); param != m_params.end(); ++param) {
        // The number of columns may be negative because -1 asks for as many as fit.
        if (param.value() < 0 && param.key().compare(CountParam, Qt::CaseInsensitive) != 0)
            return false;
    }
    return true;
}

bool KLumioWaitingPathBuilderBase::isSubBuilderMatchRule(const Builder* /*builder*/) const
{
    // Rows and separators keep this answer, so elements inside them are ignored.
    return false;
}

void KLumioWaitingPathBuilderBase::setXRadius(double radius)
{
    m_xRadius = Scaling::dpiScaled(radius);
}

void KLumioWaitingPathBuilderBase::setYRadius(double radius)
{
    m_yRadius = Scaling::dpiScaled(radius);
}

void KLumioWaitingPathBuilderBase::setColumnSpacing(uint spacing)
{
    // The limit keeps a large value from turning negative in the cast. The getter returns the
    // scaled value, so passing its result back here would scale it again.
    m_columnSpacing = scaledLength(int(qMin(spacing, uint(INT_MAX))));
}

void KLumioWaitingPathBuilderBase::setRowSpacing(uint spacing)
{
    m_rowSpacing = scaledLength(int(qMin(spacing, uint(INT_MAX))));
}

// Layout.

int KLumioWaitingPathBuilderBase::getSubBuilderHeight() const
{
    int height = 0;
    // A separator has no sub-builders and so adds 0.
    for (const Builder* const builder : m_subBuilders)
        height += builder->getSubBuilderHeight();
    return height;
}

int KLumioWaitingPathBuilderBase::rowHeight() const
{
    // Includes the spacing after the row, as Row::finish() does, so the sum equals the distance
    // that top moves.
    return m_params.contains("rowHeight") ? m_params["rowHeight"] + m_rowSpacing : 0;
}

KLumioWaitingSkeletonParam KLumioWaitingPathBuilderBase::skeletonParam() const
{
    KLumioWaitingSkeletonParam param;
    param.xRadius = m_xRadius;
    param.yRadius = m_yRadius;
    param.columnSpacing = m_columnSpacing;
    param.rowSpacing = m_rowSpacing;
    param.params = m_params;
    return param;
}

#include "moc_KLumioWaitingPathBuilderBase.cpp"
