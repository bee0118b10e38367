/*
 * Paints an icon from a list of entries, each of them a drawing or a bitmap for one mode and
 * state. A request for a pixmap first looks among the stored ones, then picks the nearest entry,
 * paints it in the style of the mode and stores the result. Stored pixmaps depend on the entries
 * and the styles but their keys contain neither, so whatever changes one of these must also clear
 * the pixmaps.
 */
#include "ui/icons/SvgIconEngine.h"

#include "ui/icons/PictureKind.h"

#include <QApplication>
#include <QFile>
#include <QPainter>
#include <QStyle>
#include <QStyleOption>

#include <private/qicon_p.h>

namespace {

// The maximum number of stored pixmaps, for icons that are painted in many sizes, as while growing.
constexpr int MaximumPixmaps = 64;

qint64 area(const QSize& size)
{
    return qint64(size.width()) * size.height();
}

// Returns whether candidate is a better size than best for painting wanted pixels. The best is the same size,
// so that edges are sharp, then half of it, then the smallest larger one, then the largest.
bool isBetter(const QSize& candidate, const QSize& best, const QSize& wanted)
{
    // For a wanted size of 32 by 32 and squares of 16, 24, 48 and 64, the order is 16 as the exact
    // half, then 48, 64 and 24. Of two equal sizes the earlier one stays.
    for (const QSize& sharp : {wanted, wanted / 2}) {
        if (candidate == sharp || best == sharp)
            return best != sharp;
    }
    const bool fits = area(candidate) >= area(wanted);
    if (fits != (area(best) >= area(wanted)))
        return fits;
    return fits ? area(candidate) < area(best) : area(candidate) > area(best);
}

// Returns a null image for files that are named as drawings, so that these are read once.
QImage bitmapOf(const QString& path)
{
    QFile file(path);
    if (path.endsWith(".svg", Qt::CaseInsensitive) || !file.open(QFile::ReadOnly))
        return QImage();
    return iconBitmap(file.readAll());
}

} // namespace

QSize SvgIconEngine::Entry::fittedTo(const QSize& place) const
{
    const QSize fitted = drawnSize().scaled(place, Qt::KeepAspectRatio);
    // A bitmap of 16 by 16 keeps its size in a space of 48 by 48, while a drawing of that size
    // fills the space.
    return bitmap.isNull() ? fitted : fitted.boundedTo(bitmap.size());
}

QImage SvgIconEngine::Entry::painted(const QSize& place, const SvgStyle& style) const
{
    return bitmap.isNull() ? drawing.painted(place, style)
                           : bitmap.scaled(fittedTo(place), Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
}

QIconEngine* SvgIconEngine::behind(const QIcon& icon)
{
    const QIconPrivate* data = const_cast<QIcon&>(icon).data_ptr();
    return data ? data->engine : nullptr;
}

const SvgDrawing& SvgIconEngine::drawing(const QString& path)
{
    auto found = m_drawings.find(path);
    // Files that can't be used are stored as null drawings, so they aren't read again either.
    // Later changes to a file go unnoticed.
    if (found == m_drawings.end())
        found = m_drawings.insert(path, SvgDrawing(path));
    return *found;
}

QSize SvgIconEngine::fileSize(const QString& path)
{
    return drawing(path).size();
}

QStringList SvgIconEngine::styleClasses() const
{
    QStringList classes;
    // This includes files that were only passed to fileSize. The hash has no fixed order, so the
    // order of classes from different files may vary.
    for (const SvgDrawing& drawing : m_drawings)
        classes += drawing.styleClasses();
    classes.removeDuplicates();
    return classes;
}

void SvgIconEngine::setStyles(const Styles& styles)
{
    m_styles = styles;
    m_pixmaps.clear();
}

QPixmap SvgIconEngine::keptPixmap(const QSize& size, QIcon::Mode mode, QIcon::State state) const
{
    return m_pixmaps.value({size, mode, state});
}

void SvgIconEngine::keepPixmap(const QSize& size, QIcon::Mode mode, QIcon::State state, const QPixmap& pixmap)
{
    // Drops everything instead of choosing a pixmap to replace, so the store starts anew after 64.
    if (m_pixmaps.size() >= MaximumPixmaps)
        m_pixmaps.clear();
    m_pixmaps.insert({size, mode, state}, pixmap);
}

void SvgIconEngine::addFile(const QString& path, const QSize& size, QIcon::Mode mode, QIcon::State state)
{
    const QImage bitmap = bitmapOf(path);
    Entry added = {bitmap.isNull() ? drawing(path) : SvgDrawing(), bitmap, size, mode, state};
    if (added.drawnSize().isEmpty())
        return;
    // Only availableSizes reports this size. The choice of an entry goes by the drawn size.
    if (size.isEmpty())
        added.size = added.drawnSize();
    m_entries.append(added);
    m_pixmaps.clear();
}

void SvgIconEngine::addPixmap(const QPixmap& pixmap, QIcon::Mode mode, QIcon::State state)
{
    QImage bitmap = pixmap.toImage();
    // Sizes are in screen pixels here, so the pixmap's own ratio must not stay with the image.
    bitmap.setDevicePixelRatio(1);
    m_entries.append({SvgDrawing(), bitmap, bitmap.size(), mode, state});
    m_pixmaps.clear();
}

const SvgIconEngine::Entry* SvgIconEngine::findExact(const QSize& size, QIcon::Mode mode,
                                                     QIcon::State state) const
{
    const Entry* best = nullptr;
    for (const Entry& entry : m_entries) {
        // The result points into m_entries, so it must not be used after another entry is added.
        if (entry.mode == mode && entry.state == state &&
            (!best || isBetter(entry.drawnSize(), best->drawnSize(), size)))
            best = &entry;
    }
    return best;
}

// Returns the drawing for a mode and state or, if there is none, the nearest one in the order of Qt's own
// icons.
const SvgIconEngine::Entry* SvgIconEngine::findEntry(const QSize& size, QIcon::Mode mode,
                                                     QIcon::State state) const
{
    const QIcon::State otherState = state == QIcon::On ? QIcon::Off : QIcon::On;
    const bool common = mode == QIcon::Normal || mode == QIcon::Active;
    const QIcon::Mode first = mode == QIcon::Active ? QIcon::Active : QIcon::Normal;
    const QIcon::Mode second = first == QIcon::Normal ? QIcon::Active : QIcon::Normal;
    const QIcon::Mode last = mode == QIcon::Disabled ? QIcon::Selected : QIcon::Disabled;
    // For Disabled and Off this tries Disabled, Normal and Active with Off, the same three with
    // On, then Selected with Off and with On. Some pairs occur twice, which changes nothing,
    // because a pair that had no entry still has none.
    const std::pair<QIcon::Mode, QIcon::State> order[] = {
        {mode, state},       {first, state},
        {second, state},     {mode, otherState},
        {first, otherState}, {second, otherState},
        {last, state},       {common ? QIcon::Selected : last, state},
        {last, otherState},  {common ? QIcon::Selected : last, otherState},
    };
    for (const auto& [triedMode, triedState] : order) {
        if (const Entry* entry = findExact(size, triedMode, triedState))
            return entry;
    }
    return nullptr;
}

QPixmap SvgIconEngine::pixmap(const QSize& size, QIcon::Mode mode, QIcon::State state)
{
    QPixmap result = keptPixmap(size, mode, state);
    if (!result.isNull())
        return result;
    const Entry* entry = findEntry(size, mode, state);
    if (!entry)
        return result;
    result = QPixmap::fromImage(entry->painted(size, m_styles[mode]));
    // Disabled icons without their own look get the application's.
    const bool isRecolored = entry->bitmap.isNull() && !(m_styles[mode] == m_styles[QIcon::Normal]);
    // A drawing taken from another mode also counts as an own look if this mode's style differs
    // from that of Normal.
    const bool ownLook = entry->mode == mode || isRecolored;
    // Only a QApplication has a widget style that can generate the pixmap, hence the cast.
    if (mode == QIcon::Disabled && !ownLook && !result.isNull() && qobject_cast<QApplication*>(qApp)) {
        QStyleOption option;
        option.palette = QApplication::palette();
        result = QApplication::style()->generatedIconPixmap(mode, result, &option);
    }
    keepPixmap(size, mode, state, result);
    return result;
}

QSize SvgIconEngine::actualSize(const QSize& size, QIcon::Mode mode, QIcon::State state)
{
    const Entry* entry = findEntry(size, mode, state);
    return entry ? entry->fittedTo(size) : QSize();
}

void SvgIconEngine::paint(QPainter* painter, const QRect& rect, QIcon::Mode mode, QIcon::State state)
{
    // At a ratio of 2, a rectangle of 16 by 16 needs a pixmap of 32 by 32 to be sharp. The target
    // rectangle stays in the painter's units.
    const QSize pixels = rect.size() * painter->device()->devicePixelRatioF();
    const QSize size = actualSize(rect.size(), mode, state);
    painter->drawPixmap(QStyle::alignedRect(painter->layoutDirection(), Qt::AlignCenter, size, rect),
                        pixmap(pixels, mode, state));
}

QList<QSize> SvgIconEngine::availableSizes(QIcon::Mode mode, QIcon::State state) const
{
    QList<QSize> sizes;
    for (const Entry& entry : m_entries) {
        // Unlike pixmap, this doesn't fall back to other modes or states.
        if (entry.mode == mode && entry.state == state && !sizes.contains(entry.size))
            sizes.append(entry.size);
    }
    return sizes;
}

QString SvgIconEngine::key() const
{
    return "svg";
}

QIconEngine* SvgIconEngine::clone() const
{
    // The Qt containers share their data until one side changes it, so the copy is cheap and later
    // changes stay separate.
    return new SvgIconEngine(*this);
}

void SvgIconEngine::virtual_hook(int id, void* data)
{
    // The icon counts as null until it has an entry.
    if (id == IsNullHook)
        *static_cast<bool*>(data) = m_entries.isEmpty();
    else
        QIconEngine::virtual_hook(id, data);
}
