/*
 * Loads an icon when it is first used, keeps it in m_icon and draws it in the current colours.
 * ensureLoaded() asks the cache, otherwise runs loadIcon() and stores the result. m_type says
 * whether an SVG engine is behind m_icon: an SVG gets its colours from applyStyleColor(), while a
 * bitmap is tinted when addFile() adds it. m_icon can share its data with the cache and with
 * copies, so it is detached before a shared SVG engine is changed. m_cachedIcon links the icon to
 * its pixmaps in the cache and is 0 when they don't apply.
 */
#include "ui/icons/KIconEngine.h"

#include "platform/krt/PerfSpan.h"
#include "platform/krt/cache.h"
#include "runtime/KxLoggerLite.h"
#include "ui/draw/Scaling.h"
#include "ui/icons/ICacheFlushControler.h"
#include "ui/icons/ICacheGetter.h"
#include "ui/icons/IconPictures.h"
#include "ui/icons/KCacheSkinMuiSource.h"
#include "ui/icons/SvgIconEngine.h"

#include <QApplication>
#include <QImageReader>
#include <QPainter>
#include <QStyle>

#include <private/qicon_p.h>

namespace {

// Returns the factor between an icon file's size and screen pixels, as at the first call.
double svgScaleFactor()
{
    static const double factor = qGuiApp->devicePixelRatio() * Scaling::dpi();
    return factor;
}

// Returns a short name for the application, because it is in every key.
QString applicationTag()
{
    static const QHash<QString, QString> tags = {{"vekoffice", "0"}, {"plix", "1"}, {"pdf", "2"},
                                                 {"vorn", "3"},      {"vek", "4"},  {"VEKDocCenter", "5"}};
    const QString name = QCoreApplication::applicationName();
    return tags.value(name, name);
}

QString styleTag()
{
    static const QHash<QString, QString> tags = {{"KQuillStyle", "0"}, {"KVEKStyle_2018", "1"}};
    const QString name = QApplication::style()->metaObject()->className();
    return tags.value(name, name);
}

// Sorts the roles because QHash has no fixed order, and equal maps must give equal keys. Opaque
// red for IconBaseColor becomes "IconBaseColor=ffff0000,".
QString colorText(const KIconEngine::StyleColorMap& colors)
{
    QStringList roles = colors.keys();
    roles.sort();
    QString text;
    for (const QString& role : qAsConst(roles)) {
        const QColor color = colors.value(role);
        if (color.isValid())
            text += role + '=' + QString::number(color.rgba(), 16) + ',';
    }
    return text;
}

size_t colorHash(const KIconEngine::StyleColorMap& colors)
{
    size_t hash = 0;
    for (auto color = colors.begin(); color != colors.end(); ++color)
        hash += qHash(color.key(), color->rgba());
    return hash;
}

// Returns the key of an SVG icon, which differs from that of a PNG icon with the same name.
QString svgKey(const QString& key)
{
    return key + '.';
}

// Returns the roles that apply to all style classes with a prefix.
const QVector<QPair<QString, QString>>& classPrefixes()
{
    static const QVector<QPair<QString, QString>> prefixes = {{"IconBaseColor", "skinbase"},
                                                              {"IconThemeColor", "skintheme"}};
    return prefixes;
}

// Compares without regard to case, which a lookup in the hash can't do, and so goes through the
// entries. Returns an invalid colour if no role matches.
QColor colorOfRole(const KIconEngine::StyleColorMap& colors, const QString& role)
{
    for (auto color = colors.begin(); color != colors.end(); ++color) {
        if (color.key().compare(role, Qt::CaseInsensitive) == 0)
            return *color;
    }
    return QColor();
}

// Adds to what style already holds, so a later call overrides an earlier one class by class. The
// prefix rules come first, and a class with a role of its own then replaces their result.
void addColors(SvgStyle& style, QIcon::Mode mode, const KIconEngine::StyleColorMap& colors,
               const QStringList& classes)
{
    for (const auto& [role, prefix] : classPrefixes()) {
        const QColor color = colorOfRole(colors, role);
        for (const QString& name : classes) {
            // The fill is the same for all modes and drops the colour's alpha. With IconBaseColor
            // set, a class "skinbase2" gets its fill here.
            if (color.isValid() && name.startsWith(prefix))
                style[name].fill = QColor(color.rgb());
        }
    }
    // Style classes with their own role have its colour and opacity.
    for (const QString& name : classes) {
        const QColor normal = colors.value(name);
        if (!normal.isValid())
            continue;
        // For class "a" in the Active mode this looks up "a_hover", and without it the colour of
        // "a" is used. A class that has "a_hover" but not "a" was skipped above.
        const QColor ofMode = colors.value(name + KIconEngine::pseudoSuffix(mode));
        const QColor color = ofMode.isValid() ? ofMode : normal;
        style[name] = {QColor(color.rgb()), color.alphaF()};
    }
}

// Returns color with the hue and saturation of base.
QRgb tinted(const QColor& base, QRgb color)
{
    const QColor old = QColor::fromRgba(color);
    // A grey base has hue -1, which becomes 0. Its saturation is 0, so the result is grey anyway.
    // Lightness and alpha come from the old colour, so white stays white and black stays black.
    return QColor::fromHslF(qMax(0.0, base.hslHueF()), base.hslSaturationF(), old.lightnessF(), old.alphaF())
        .rgba();
}

} // namespace

KIconEngine::KIconEngine(const QString& iconName)
    : m_iconName(iconName)
{}

// The copy looks the same, but has no sub-package and no colours for another load. It doesn't use the icon
// loader's cache, because Qt creates copies that the loader doesn't know.
KIconEngine::KIconEngine(const KIconEngine& other)
    : QIconEngine(other)
    , m_iconName(other.m_iconName)
    , m_icon(other.m_icon)
    , m_loaded(other.m_loaded)
    , m_changesPngBaseColor(other.m_changesPngBaseColor)
    , m_pngPriority(other.m_pngPriority)
    , m_type(other.m_type)
    , m_cachedIcon(other.m_cachedIcon)
    , m_revision(other.m_revision)
    , m_searchDirs(other.m_searchDirs)
    , m_subPackageDirs(other.m_subPackageDirs)
    , m_skinColors(other.m_skinColors)
    , m_dimension(other.m_dimension)
{}

KIconEngine::~KIconEngine() = default;

QIconEngine* KIconEngine::clone() const
{
    return new KIconEngine(*this);
}

QString KIconEngine::key() const
{
    return "KAppIconEngine";
}

void KIconEngine::setStyleColorMap(const StyleColorMap& colors, const QString& colorGroup)
{
    m_styleColors = colors;
    m_colorGroup = colorGroup;
}

void KIconEngine::recolor(const StyleColorMap& colors, const QString& colorGroup)
{
    if (m_styleColors == colors)
        return;
    // reset() also clears the colours, so it has to run before the new ones are stored.
    reset();
    setStyleColorMap(colors, colorGroup);
}

void KIconEngine::ensureLoaded()
{
    if (m_loaded)
        return;
    const krt::PerfMethodSpan span("KIconEngine::ensureLoaded");
    // Set before loading, because loadIcon() reaches addFile(), which calls ensureLoaded() again
    // and would otherwise recurse without end. An icon that isn't found also counts as loaded, so
    // its files aren't searched again until unload().
    m_loaded = true;
    m_type = IconTypeNone;
    const QString key = cacheSource() ? cacheKey() : QString();
    if (!tryFindInCache(key)) {
        loadIcon();
        storeInCache(key);
    }
}

bool KIconEngine::load()
{
    ensureLoaded();
    return !m_icon.isNull();
}

void KIconEngine::unload()
{
    m_loaded = false;
    m_icon = QIcon();
}

void KIconEngine::reset()
{
    unload();
    m_styleColors.clear();
    m_colorGroup.clear();
}

void KIconEngine::takeIcon(const QIcon& icon)
{
    m_loaded = true;
    m_icon = icon;
    m_type = dynamic_cast<SvgIconEngine*>(SvgIconEngine::behind(icon)) ? IconTypeSvg : IconTypePng;
    applyStyleColor();
}

void KIconEngine::resetDeviceDependentResources()
{
    unload();
    ensureLoaded();
}

void KIconEngine::loadIcon()
{
    IconFiles files;
    findPaths(m_iconName, files);
    if (files.isEmpty() && !m_iconName.isEmpty())
        KxLoggerLite::writeWarning("KIconEngine", "icon not found: " + m_iconName);
    addFiles(files);
}

// The cast relies on m_type, so m_icon and m_type have to change together. Fetch the pointer again
// after m_icon.detach(), which can put a new engine behind the icon.
SvgIconEngine* KIconEngine::svgEngine() const
{
    return m_type == IconTypeSvg ? static_cast<SvgIconEngine*>(SvgIconEngine::behind(m_icon)) : nullptr;
}

// Modes and states without a file use the nearest one that has a file.
void KIconEngine::addFiles(const IconFiles& files)
{
    if (m_type == IconTypeSvg)
        m_icon = QIcon(new SvgIconEngine);
    // Declared outside the loop because splitIconMixedMode() leaves them unchanged for an invalid
    // number. Such a file gets the mode and state of the one before it, or Normal and Off if it is
    // the first.
    QIcon::Mode mode = QIcon::Normal;
    QIcon::State state = QIcon::Off;
    // A single file keeps its own size. With several files and a factor of 1.5, one of 15 by 15
    // counts as 22 by 22, because the fraction is cut off.
    const double scale = files.size() > 1 ? svgScaleFactor() : 1.0;
    for (const auto& [path, mixedMode] : files) {
        splitIconMixedMode(mixedMode, mode, state);
        QSize size;
        if (SvgIconEngine* svg = svgEngine()) {
            size = svg->fileSize(path);
            size = QSize(int(size.width() * scale), int(size.height() * scale));
        }
        addFile(path, size, mode, state);
    }
    // If no file is a valid icon, there is no icon.
    if (m_type == IconTypeSvg && svgEngine()->isNull()) {
        m_icon = QIcon();
        m_type = IconTypeNone;
    }
    applyStyleColor();
}

void KIconEngine::addFile(const QString& path, const QSize& size, QIcon::Mode mode, QIcon::State state)
{
    // A program's files are added after the icon's own.
    ensureLoaded();
    // The cached pixmaps don't contain the new file.
    m_cachedIcon = 0;
    if (svgEngine()) {
        // Leaves the files of cached icons and copies unchanged. Detaching an icon without files would delete
        // its engine.
        if (!m_icon.isNull())
            m_icon.detach();
        svgEngine()->addFile(path, size, mode, state);
        return;
    }
    // An icon whose type is already PNG keeps its own colours. The tint uses the base colour of
    // m_styleColors and ignores m_skinColors.
    const QColor base = m_styleColors.value("IconBaseColor");
    const bool recolors = base.isValid() && m_changesPngBaseColor && m_type != IconTypePng;
    const auto addImage = [&](const QImage& image) {
        m_icon.addPixmap(QPixmap::fromImage(recolors ? changePngBaseColor(base, image) : image), mode, state);
    };
    // Qt recognises SVG in any file, and would read all files that the drawing refers to.
    if (QImageReader::imageFormat(path).startsWith("svg")) {
        const SvgDrawing drawing(path);
        for (const int side : {16, 24, 32, 48, 256})
            addImage(drawing.painted(QSize(side, side), SvgStyle()));
    } else if (recolors) {
        addImage(QImage(path));
    } else {
        // Without this engine, QIcon would read files as SVG if they are named so.
        if (m_icon.isNull())
            m_icon = QIcon(new QPixmapIconEngine);
        m_icon.addFile(path, size, mode, state);
    }
}

void KIconEngine::addPixmap(const QPixmap& pixmap, QIcon::Mode mode, QIcon::State state)
{
    ensureLoaded();
    m_cachedIcon = 0;
    if (!svgEngine()) {
        m_icon.addPixmap(pixmap, mode, state);
        return;
    }
    // QIcon::addPixmap() detaches by itself, but the call below goes straight to the engine, which
    // cached icons and copies may share.
    m_icon.detach();
    svgEngine()->addPixmap(pixmap, mode, state);
}

bool KIconEngine::write(QDataStream& out) const
{
    return writeAsPixmaps(out, *this);
}

void KIconEngine::paint(QPainter* painter, const QRect& rect, QIcon::Mode mode, QIcon::State state)
{
    ensureLoaded();
    if (m_icon.isNull())
        return;
    // The result of pixmap() is dropped, because the call matters for leaving a cached pixmap with
    // the engine through keepPixmap(). A rectangle of 16 by 16 on a device with ratio 2 asks for
    // 32 by 32.
    if (m_type == IconTypeSvg) {
        // Loads a pixmap that another engine has painted.
        pixmap(rect.size() * painter->device()->devicePixelRatioF(), mode, state);
        svgEngine()->paint(painter, rect, mode, state);
    } else {
        m_icon.paint(painter, rect, Qt::AlignCenter, mode, state);
    }
}

QSize KIconEngine::actualSize(const QSize& size, QIcon::Mode mode, QIcon::State state)
{
    ensureLoaded();
    return m_icon.isNull() ? QSize() : SvgIconEngine::behind(m_icon)->actualSize(size, mode, state);
}

QPixmap KIconEngine::pixmap(const QSize& size, QIcon::Mode mode, QIcon::State state)
{
    ensureLoaded();
    if (m_icon.isNull())
        return QPixmap();
    if (mode > QIcon::Selected)
        mode = QIcon::Normal;
    if (state != QIcon::On)
        state = QIcon::Off;
    SvgIconEngine* svg = svgEngine();
    if (!svg)
        return SvgIconEngine::behind(m_icon)->pixmap(size, mode, state);

    QPixmap result = svg->keptPixmap(size, mode, state);
    if (!result.isNull())
        return result;
    // Without a cached icon there is no number that names this icon in a key, so its pixmaps
    // aren't shared.
    const krt::KCacheSource* source = m_cachedIcon ? cacheSource() : nullptr;
    if (!source)
        return svg->pixmap(size, mode, state);
    const QString key = pixmapKey(size, mode, state);
    result = krt::cache::value(source, key).value<QPixmap>();
    if (!result.isNull()) {
        svg->keepPixmap(size, mode, state, result);
    } else {
        result = svg->pixmap(size, mode, state);
        if (!result.isNull())
            krt::cache::setValue(source, key, result);
    }
    return result;
}

void KIconEngine::virtual_hook(int id, void* data)
{
    if (id == IconNameHook) {
        *static_cast<QString*>(data) = m_iconName;
    } else if (id == AvailableSizesHook) {
        ensureLoaded();
        auto* argument = static_cast<AvailableSizesArgument*>(data);
        argument->sizes = m_icon.availableSizes(argument->mode, argument->state);
        if (!m_icon.isNull() && m_type == IconTypeSvg) {
            for (const int side : {12, 14, 16, 18, 24, 32, 36, 48})
                argument->sizes.append(QSize(side, side));
        }
    } else {
        QIconEngine::virtual_hook(id, data);
    }
}

QString KIconEngine::pseudoSuffix(QIcon::Mode mode)
{
    switch (mode) {
    case QIcon::Disabled:
        return "_disable";
    case QIcon::Active:
        return "_hover";
    case QIcon::Selected:
        return "_click";
    case QIcon::Normal:
        break;
    }
    return QString();
}

void KIconEngine::splitIconMixedMode(IconMixedMode mixed, QIcon::Mode& mode, QIcon::State& state)
{
    // The last digit is the mode, and 10 or more means On: 12 gives Active and On. Numbers such as
    // 7 and 14 have no mode and leave both arguments unchanged.
    constexpr int firstOn = NormalOn;
    if (mixed % firstOn > QIcon::Selected || mixed < NormalOff || mixed > SelectedOn)
        return;
    mode = QIcon::Mode(mixed % firstOn);
    state = mixed >= firstOn ? QIcon::On : QIcon::Off;
}

KCacheSkinMuiSource* KIconEngine::cacheSource() const
{
    return m_cacheGetter ? m_cacheGetter->getCacheSource() : nullptr;
}

// Returns a key with everything that distinguishes loaded icons.
QString KIconEngine::cacheKey() const
{
    // A group name stands for its colours, and "!" keeps it apart from a list of roles. An SVG
    // icon found under that name can have old colours, which tryFindInCache() replaces through
    // applyStyleColor().
    const QString colors = m_colorGroup.isEmpty() ? colorText(m_styleColors) : '!' + m_colorGroup;
    const QStringList parts = {applicationTag(),
                               styleTag(),
                               m_iconName,
                               QString::number(m_dimension),
                               colors,
                               QString::number(int(Scaling::dpi() * 100)),
                               QString::number(m_revision)};
    return parts.join('|');
}

// Engines that took the same icon from the cache share its pixmaps if their colours match too. The
// factor 31 makes it matter which of the two maps holds a colour. The key of a normal pixmap of 16
// by 16 in state Off ends with "16x16|0|1", because QIcon::Off is 1.
QString KIconEngine::pixmapKey(const QSize& size, QIcon::Mode mode, QIcon::State state) const
{
    // Included because the names of a skin and a colour group stay the same when their colours change.
    const size_t colors = colorHash(m_skinColors) * 31 + colorHash(m_styleColors);
    const QString key = "%1|%2|%3x%4|%5|%6";
    return key.arg(m_cachedIcon)
        .arg(colors)
        .arg(size.width())
        .arg(size.height())
        .arg(int(mode))
        .arg(int(state));
}

bool KIconEngine::tryFindInCache(const QString& key)
{
    const krt::PerfMethodSpan span("KIconEngine::tryFindInCache");
    m_cachedIcon = 0;
    if (!cacheSource())
        return false;
    if (m_cacheFlushControler && m_cacheFlushControler->getCacheFlushFlag(m_iconName)) {
        // The flag works once: this load reads the files, and storeInCache() then stores the
        // result for later engines.
        m_cacheFlushControler->removeCacheFlushFlag(m_iconName);
        return false;
    }
    const bool found = m_pngPriority
                           ? takeFromCache(key, IconTypePng) || takeFromCache(svgKey(key), IconTypeSvg)
                           : takeFromCache(svgKey(key), IconTypeSvg) || takeFromCache(key, IconTypePng);
    if (!found)
        return false;
    cacheSource()->recordUse(false);
    // The skin's colours aren't part of the key, so the cached icon may have been stored with
    // others.
    applyStyleColor();
    return true;
}

bool KIconEngine::takeFromCache(const QString& key, IconType type)
{
    const QVariant value = krt::cache::value(cacheSource(), key);
    if (value.userType() != QMetaType::QIcon)
        return false;
    m_icon = value.value<QIcon>();
    m_type = type;
    // Taken before applyStyleColor() can detach the icon and change its key. Engines that colour
    // the same cached icon differently share this number, and the colour hash in pixmapKey() tells
    // their pixmaps apart.
    m_cachedIcon = m_icon.cacheKey();
    return true;
}

void KIconEngine::storeInCache(const QString& key)
{
    KCacheSkinMuiSource* source = cacheSource();
    // A failed search isn't stored, so the next engine with this name searches again.
    if (!source || m_icon.isNull())
        return;
    // If the cache doesn't take the icon, m_cachedIcon stays 0 and pixmap() paints without the
    // cache.
    if (!krt::cache::setValue(source, m_type == IconTypeSvg ? svgKey(key) : key, m_icon))
        return;
    m_cachedIcon = m_icon.cacheKey();
    source->recordUse(true);
}

void KIconEngine::applyStyleColor()
{
    const SvgIconEngine* svg = svgEngine();
    if (!svg || (m_skinColors.isEmpty() && m_styleColors.isEmpty()))
        return;
    const QStringList classes = svg->styleClasses();
    SvgIconEngine::Styles styles;
    for (const QIcon::Mode mode : {QIcon::Normal, QIcon::Disabled, QIcon::Active, QIcon::Selected}) {
        // The style colours are added after the skin's and so override them.
        addColors(styles[mode], mode, m_skinColors, classes);
        addColors(styles[mode], mode, m_styleColors, classes);
    }
    if (styles == svg->styles())
        return;
    // Leaves the colours of cached icons and copies unchanged.
    m_icon.detach();
    svgEngine()->setStyles(styles);
}

// An indexed image needs just its colour table changed instead of each pixel. Either way the
// argument stays unchanged, because QImage copies shared data on write.
QImage KIconEngine::changePngBaseColor(const QColor& base, const QImage& image)
{
    return image.colorCount() > 0 ? changePngBaseColorByTable(base, image, image.colorTable())
                                  : changePngBaseColorByPixel(base, image);
}

QImage KIconEngine::changePngBaseColorByTable(const QColor& base, const QImage& image,
                                              const QVector<QRgb>& colorTable)
{
    QVector<QRgb> table = colorTable;
    for (QRgb& color : table)
        color = tinted(base, color);
    QImage result = image;
    result.setColorTable(table);
    return result;
}

QImage KIconEngine::changePngBaseColorByPixel(const QColor& base, const QImage& image)
{
    // ARGB32 stores a pixel as a QRgb that isn't multiplied by its alpha, which the cast below and
    // tinted() rely on. Premultiplied values would make half-transparent pixels count as too dark.
    QImage result = image.convertToFormat(QImage::Format_ARGB32);
    for (int y = 0; y < result.height(); ++y) {
        auto* line = reinterpret_cast<QRgb*>(result.scanLine(y));
        for (int x = 0; x < result.width(); ++x)
            line[x] = tinted(base, line[x]);
    }
    return result;
}
