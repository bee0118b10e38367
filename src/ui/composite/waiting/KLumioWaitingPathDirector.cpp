/*
 * Turns one XML entry into a placeholder outline and the look and size of its widget.
 * parseDirector() comes first: it writes attributes into properties, where the margin setters
 * convert to screen pixels, and collects the builders. buildPath() then has the builders draw
 * inside the margins. Some of the look is kept as text and converted at each request, while sizes
 * stay in design pixels until getLumioWidgetAdaptiveSize() picks and scales one.
 */
#include "ui/composite/waiting/KLumioWaitingPathDirector.h"

#include "ui/composite/waiting/KLumioWaitingPathBuilderBase.h"
#include "ui/composite/waiting/KLumioWaitingPathHelper.h"
#include "ui/draw/DesignPixels.h"

#include <pugixml.hpp>

using KLumioWaitingPathHelper::scaledLength;

namespace {

// Each name stands for a bit, so "ROUND_LEFTUP|ROUND_RIGHTBUTTOM" gives 1 | 8 = 9. Unknown names,
// such as the default ROUND_NULL, add 0.
int toRoundFlags(const QString& text)
{
    static const QHash<QString, int> flags = {{"ROUND_LEFTUP", 1},
                                              {"ROUND_RIGHTUP", 2},
                                              {"ROUND_LEFTBUTTOM", 4},
                                              {"ROUND_RIGHTBUTTOM", 8},
                                              {"ROUND_ALL", 15}};
    int result = 0;
    for (const QString& name : text.split('|'))
        result |= flags.value(name.trimmed());
    return result;
}

// Returns count lengths in screen pixels. Missing and negative ones become 0. If the text has too many or
// none, returns an empty list.
QVector<int> toLengths(const QString& text, int count)
{
    const QStringList pieces = text.split(',');
    // Splitting an empty text yields one empty piece, so without the isEmpty() test it would pass
    // as a list of zeros.
    if (text.isEmpty() || pieces.size() > count)
        return {};
    QVector<int> lengths(count, 0);
    // With a count of 4, "10,,-5" gives 10, 0, 0, 0 before scaling, as toInt() returns 0 for an
    // empty piece.
    for (int i = 0; i < pieces.size(); ++i)
        lengths[i] = scaledLength(qMax(0, pieces[i].trimmed().toInt()));
    return lengths;
}

QMargins toContentsMargins(const QString& text)
{
    const QVector<int> sides = toLengths(text, 4);
    return sides.isEmpty() ? QMargins() : QMargins(sides[0], sides[1], sides[2], sides[3]);
}

QSize toContentsSize(const QString& text)
{
    const QVector<int> sides = toLengths(text, 2);
    return sides.isEmpty() ? QSize() : QSize(sides[0], sides[1]);
}

QSizePolicy::Policy toSizePolicy(const QString& text)
{
    static const QHash<QString, QSizePolicy::Policy> policies = {
        {"Fixed", QSizePolicy::Fixed},
        {"Minimum", QSizePolicy::Minimum},
        {"Maximum", QSizePolicy::Maximum},
        {"Preferred", QSizePolicy::Preferred},
        {"MinimumExpanding", QSizePolicy::MinimumExpanding},
        {"Expanding", QSizePolicy::Expanding},
        {"Ignored", QSizePolicy::Ignored},
    };
    // Empty text means Fixed, but an unknown name means Preferred.
    return text.isEmpty() ? QSizePolicy::Fixed : policies.value(text.trimmed(), QSizePolicy::Preferred);
}

} // namespace

KLumioWaitingPathDirector::KLumioWaitingPathDirector()
    : m_marginLeft(scaled(10))
    , m_marginTop(scaled(8))
    , m_marginRight(scaled(8))
{}

KLumioWaitingPathDirector::~KLumioWaitingPathDirector() = default;

void KLumioWaitingPathDirector::setMarginLeft(int margin)
{
    m_marginLeft = scaledLength(margin);
}

void KLumioWaitingPathDirector::setMarginTop(int margin)
{
    m_marginTop = scaledLength(margin);
}

void KLumioWaitingPathDirector::setMarginRight(int margin)
{
    m_marginRight = scaledLength(margin);
}

void KLumioWaitingPathDirector::setMarginBottom(int margin)
{
    m_marginBottom = scaledLength(margin);
}

void KLumioWaitingPathDirector::setProgressTop(int top)
{
    m_progressTop = scaledLength(top);
}

bool KLumioWaitingPathDirector::parseDirector(const pugi::xml_node& entry)
{
    static const QStringList sections = {"SkeletonContent", "SkeletonTitle", "SkeletonProgress",
                                         "ScreenAdaptedSize", "AdaptiveSize"};
    for (const pugi::xml_node section : entry.children()) {
        // Comments and text between the elements are skipped, while an unknown element makes the
        // whole entry invalid.
        if (section.type() != pugi::node_element)
            continue;
        const QString tag = QString::fromUtf8(section.name());
        if (!sections.contains(tag))
            return false;
        KLumioWaitingPathHelper::parseElementAttr(this, section);
        // This element ends the entry: what follows it isn't read, and no builder is required,
        // just one usable size.
        if (tag == "ScreenAdaptedSize")
            return !m_sizes.isEmpty();
        if (tag != "SkeletonContent")
            continue;
        for (const pugi::xml_node child : section.children()) {
            auto builder = KLumioWaitingPathBuilderBase::create(QString::fromUtf8(child.name()), this);
            // A builder that can't parse its element is dropped without making the entry invalid.
            if (builder && builder->parseBuilder(child))
                m_builders.append(builder.release());
        }
    }
    return !m_builders.isEmpty();
}

// Only the rectangle's size counts, not its position. With side margins of 10 and 8, a width of
// 200 leaves 182 for the builders, whose coordinates exclude the margins until the final
// translation.
QPainterPath KLumioWaitingPathDirector::buildPath(const QRect& rect) const
{
    const int width = rect.width() - m_marginRight - m_marginLeft;
    const int height = rect.height() - m_marginBottom - m_marginTop;
    QPainterPath path;
    int top = 0;
    for (KLumioWaitingPathBuilderBase* const builder : m_builders) {
        if (height - top < 1)
            break;
        builder->setColumnHeight(height - top);
        builder->setRowWidth(width);
        path.addPath(builder->buildPath(top));
    }
    return path.translated(m_marginLeft, m_marginTop);
}

KLumioLoadingWidgetParam KLumioWaitingPathDirector::getLumioLoadingWidgetParam() const
{
    // The values go by position, with the vertical policy before the horizontal one. m_bgRound is
    // passed on as the file has it.
    return {m_bgColorKey,
            m_fillColorKey,
            m_bgRound,
            toRoundFlags(m_bgRoundType),
            toContentsMargins(m_contentsMargins),
            toContentsSize(m_contentsSize),
            toSizePolicy(m_verticalPolicy),
            toSizePolicy(m_horizontalPolicy)};
}

void KLumioWaitingPathDirector::insertSizeMap(int screenHeight, const QString& size)
{
    const QStringList sides = size.split(',');
    if (sides.size() < 2 || m_sizes.contains(screenHeight))
        return;
    bool hasWidth = false;
    bool hasHeight = false;
    const QSize result(sides[0].trimmed().toInt(&hasWidth), sides[1].trimmed().toInt(&hasHeight));
    // Both numbers must parse: "800,600" is stored, "800,x" isn't. The size remains in design
    // pixels.
    if (hasWidth && hasHeight)
        m_sizes.insert(screenHeight, result);
}

QSize KLumioWaitingPathDirector::getLumioWidgetAdaptiveSize(const QSize& screen) const
{
    if (screen.width() < 0 && screen.height() < 0)
        return {};
    QSize best;
    // Starts below 0 so that the entry for height 0 can win.
    int highest = -1;
    // The hash has no order, so all entries are compared. At a scale of 1, with sizes of positive
    // height for 0, 1080 and 1440, a screen 1200 high gets the one for 1080.
    for (auto size = m_sizes.begin(); size != m_sizes.end(); ++size) {
        const int height = scaled(size.key());
        if (height > highest && (size->height() <= 0 || height <= screen.height())) {
            best = *size;
            highest = height;
        }
    }
    return best.isValid() ? Scaling::dpiScaledSize(best) : QSize();
}

#include "moc_KLumioWaitingPathDirector.cpp"
