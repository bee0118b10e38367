#include "ui/icons/KIconEngine.h"

#include "platform/krt/PerfSpan.h"
#include "platform/krt/cache.h"
#include "runtime/KxLoggerLite.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/icons/KCacheSkinMuiSource.h"
#include "ui/icons/SvgIconEngine.h"

#include <QGuiApplication>
#include <QImageReader>
#include <QPainter>

#include <private/qicon_p.h>

namespace {

// Between the size an icon file was drawn for and the screen's pixels. Taken once a process.
double svgScaleFactor()
{
    static const double factor = qGuiApp->devicePixelRatio() * NuvoStyle::dpi();
    return factor;
}

} // namespace

KIconEngine::KIconEngine(const QString& iconName)
    : m_iconName(iconName)
{}

// The copy looks the same, but belongs to no sub-package and has no colours to load again with. Qt makes
// copies that the icon loader doesn't know of, so they don't borrow from it.
KIconEngine::KIconEngine(const KIconEngine& other)
    : QIconEngine(other)
    , m_iconName(other.m_iconName)
    , m_icon(other.m_icon)
    , m_loaded(other.m_loaded)
    , m_changesPngBaseColor(other.m_changesPngBaseColor)
    , m_pngPriority(other.m_pngPriority)
    , m_type(other.m_type)
    , m_cacheKey(other.m_cacheKey)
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

void KIconEngine::ensureLoaded()
{
    if (m_loaded)
        return;
    const krt::PerfMethodSpan span("KIconEngine::ensureLoaded");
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

void KIconEngine::reset()
{
    m_loaded = false;
    m_icon = QIcon();
    m_styleColors.clear();
    m_colorGroup.clear();
}

void KIconEngine::resetDeviceDependentResources()
{
    m_loaded = false;
    m_icon = QIcon();
    ensureLoaded();
}

void KIconEngine::loadIcon()
{
    IconFiles files;
    findPaths(m_iconName, files);
    if (files.isEmpty() && !m_iconName.isEmpty())
        KxLoggerLite::writeWarning(L"KIconEngine", L"there is no icon " + m_iconName.toStdWString());
    addFiles(files);
}

SvgIconEngine* KIconEngine::svgEngine() const
{
    return m_type == IconTypeSvg ? static_cast<SvgIconEngine*>(SvgIconEngine::behind(m_icon)) : nullptr;
}

// Looks that have no file are shown by the nearest that has one.
void KIconEngine::addFiles(const IconFiles& files)
{
    if (m_type == IconTypeSvg)
        m_icon = QIcon(new SvgIconEngine);
    QIcon::Mode mode = QIcon::Normal;
    QIcon::State state = QIcon::Off;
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
    // Files that can't be icons leave nothing behind.
    if (m_type == IconTypeSvg && svgEngine()->isNull()) {
        m_icon = QIcon();
        m_type = IconTypeNone;
    }
    applyStyleColor();
}

void KIconEngine::addFile(const QString& path, const QSize& size, QIcon::Mode mode, QIcon::State state)
{
    // What a program adds comes after the icon's own files.
    ensureLoaded();
    if (svgEngine()) {
        // Cached icons and copies keep their own files. An icon without files would lose its engine.
        if (!m_icon.isNull())
            m_icon.detach();
        svgEngine()->addFile(path, size, mode, state);
        return;
    }
    const QColor base = m_styleColors.value("IconBaseColor");
    const bool recolors = base.isValid() && m_changesPngBaseColor && m_type != IconTypePng;
    const auto addImage = [&](const QImage& image) {
        m_icon.addPixmap(QPixmap::fromImage(recolors ? changePngBaseColor(base, image) : image), mode, state);
    };
    // Qt reads SVG whatever the file is called, and all that it names.
    if (QImageReader::imageFormat(path).startsWith("svg")) {
        const SvgDrawing drawing(path);
        for (const int side : {16, 24, 32, 48, 256})
            addImage(drawing.painted(QSize(side, side), SvgStyle()));
    } else if (recolors) {
        addImage(QImage(path));
    } else {
        // By itself a QIcon would take files for SVG by their names.
        if (m_icon.isNull())
            m_icon = QIcon(new QPixmapIconEngine);
        m_icon.addFile(path, size, mode, state);
    }
}

void KIconEngine::paint(QPainter* painter, const QRect& rect, QIcon::Mode mode, QIcon::State state)
{
    ensureLoaded();
    if (m_icon.isNull())
        return;
    if (m_type == IconTypeSvg) {
        // Brings a pixmap that was painted for another engine.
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
    const krt::KCacheSource* source = m_cacheKey.isEmpty() ? nullptr : cacheSource();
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
    constexpr int firstOn = NormalOn;
    if (mixed % firstOn > QIcon::Selected || mixed < NormalOff || mixed > SelectedOn)
        return;
    mode = QIcon::Mode(mixed % firstOn);
    state = mixed >= firstOn ? QIcon::On : QIcon::Off;
}
