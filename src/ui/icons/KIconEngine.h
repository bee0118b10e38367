#pragma once

#include "platform/Export.h"
#include "ui/icons/IconTypes.h"

#include <QColor>
#include <QHash>
#include <QIcon>
#include <QIconEngine>
#include <QMultiHash>
#include <QPair>
#include <QStringList>
#include <QVector>

class ICacheFlushControler;
class ICacheGetter;
class KCacheSkinMuiSource;
class SvgIconEngine;

// The engine of every themed icon. It knows a name, or up to four separated by ";", and looks for the files
// when the icon is first measured or painted. Its colours are those of the style classes in its SVG files:
// "IconBaseColor" for all classes that begin with "skinbase", "IconThemeColor" for "skintheme", any other by
// name, with "_hover", "_click" and "_disable" for those looks. Owned by its QIcon; the icon loader makes it.
class CORVANE_EXPORT KIconEngine : public QIconEngine
{
public:
    // A mode and a state of QIcon in one number.
    enum IconMixedMode {
        NormalOff = 0,
        DisabledOff = 1,
        ActiveOff = 2,
        SelectedOff = 3,
        NormalOn = 10,
        DisabledOn = 11,
        ActiveOn = 12,
        SelectedOn = 13,
    };
    using IconFiles = QVector<QPair<QString, IconMixedMode>>;
    // A folder and the type of the icons in it: "png" or "svg".
    using IconDir = QPair<QString, QString>;
    using StyleColorMap = QHash<QString, QColor>;

    explicit KIconEngine(const QString& iconName);
    ~KIconEngine() override;

    void paint(QPainter* painter, const QRect& rect, QIcon::Mode mode, QIcon::State state) override;
    QSize actualSize(const QSize& size, QIcon::Mode mode, QIcon::State state) override;
    QPixmap pixmap(const QSize& size, QIcon::Mode mode, QIcon::State state) override;
    void addFile(const QString& path, const QSize& size, QIcon::Mode mode, QIcon::State state) override;
    QString key() const override;
    QIconEngine* clone() const override;
    void virtual_hook(int id, void* data) override;

    // Loads once.
    virtual void ensureLoaded();
    // True when there is an icon.
    bool load();
    // Forgets the icon, but not its colours. The next use loads it again.
    void unload();
    // Forgets the icon and its colours; the next use loads again.
    void reset();
    // Paints everything anew, in the same colours.
    virtual void resetDeviceDependentResources();

    QIcon icon() const { return m_icon; }
    IconType type() const { return m_type; }
    QString relatedSubPackage() const { return m_relatedSubPackage; }

    void setSearchDirs(const QVector<IconDir>& dirs) { m_searchDirs = dirs; }
    void setRelativeDirs(const QMultiHash<QString, IconDir>& dirs) { m_relativeDirs = dirs; }
    void setSubPackageDirs(const QHash<QString, QStringList>& dirs) { m_subPackageDirs = dirs; }
    // Both are borrowed and outlive the engine.
    void setCacheGetter(ICacheGetter* getter) { m_cacheGetter = getter; }
    void setCacheFlushControler(ICacheFlushControler* controler) { m_cacheFlushControler = controler; }
    // The name is that of the colour group that the colours belong to, if any.
    void setStyleColorMap(const StyleColorMap& colors, const QString& colorGroup);
    // Takes the colours for the next load. If the icon has them already, it isn't loaded again.
    void recolor(const StyleColorMap& colors, const QString& colorGroup);
    StyleColorMap getStyleColorMap() const { return m_styleColors; }
    // The colours of classes that the map above leaves out.
    void setSkinColors(const StyleColorMap& colors) { m_skinColors = colors; }
    void setDimensionType(DimensionType dimension) { m_dimension = dimension; }
    DimensionType getDimensionType() const { return m_dimension; }
    // Whether bitmaps in folders of no known type take the base colour.
    void setEnableChangePngBaseClr(bool enable) { m_changesPngBaseColor = enable; }
    void setPngPriority(bool priority) { m_pngPriority = priority; }
    // Tells files that have replaced others under the same name from those that were cached before.
    void setRevision(int revision) { m_revision = revision; }

    // "_hover", "_click" and "_disable"
    static QString pseudoSuffix(QIcon::Mode mode);
    static void splitIconMixedMode(IconMixedMode mixed, QIcon::Mode& mode, QIcon::State& state);
    // The image in the hue and saturation of the colour.
    static QImage changePngBaseColor(const QColor& base, const QImage& image);
    static QImage changePngBaseColorByTable(const QColor& base, const QImage& image,
                                            const QVector<QRgb>& colorTable);
    static QImage changePngBaseColorByPixel(const QColor& base, const QImage& image);

protected:
    // The modes of the names between ";", by their place.
    static constexpr IconMixedMode ModesOfNames[] = {NormalOff, ActiveOff, SelectedOff, DisabledOff};

    KIconEngine(const KIconEngine& other);

    // Finds the files of the icon and adds them.
    virtual void loadIcon();
    void findPaths(const QString& names, IconFiles& files);
    void addFiles(const IconFiles& files);
    void setType(IconType type) { m_type = type; }
    // Counts from the next load.
    void setIconName(const QString& name) { m_iconName = name; }
    const QVector<IconDir>& searchDirs() const { return m_searchDirs; }
    bool isLoaded() const { return m_loaded; }
    // Shows an icon that was loaded before, in the colours of now.
    void takeIcon(const QIcon& icon);

    // The files of one name in a shared folder, with their sizes and looks.
    static void retrieveSharedRes(const QString& name, const QString& folder, const QString& extension,
                                  IconFiles& files);
    static void retrieveDimensionSharedRes(const QString& name, const QString& folder,
                                           const QString& extension, DimensionType dimension,
                                           IconFiles& files);

private:
    void findInSearchDirs(const QStringList& names, IconFiles& files);
    bool tryFindSubPackagePaths(const QStringList& names, IconFiles& files);
    SvgIconEngine* svgEngine() const;
    void applyStyleColor();

    QString cacheKey() const;
    QString pixmapKey(const QSize& size, QIcon::Mode mode, QIcon::State state) const;
    KCacheSkinMuiSource* cacheSource() const;
    bool tryFindInCache(const QString& key);
    bool takeFromCache(const QString& key, IconType type);
    void storeInCache(const QString& key);

    QString m_iconName;
    QIcon m_icon;
    bool m_loaded = false;
    bool m_changesPngBaseColor = true;
    bool m_pngPriority = false;
    IconType m_type = IconTypeNone;
    qint64 m_cachedIcon = 0; // the cache key of the QIcon in the cache, 0 if there is none
    int m_revision = 0;
    QString m_relatedSubPackage;
    QVector<IconDir> m_searchDirs;
    QMultiHash<QString, IconDir> m_relativeDirs;
    QHash<QString, QStringList> m_subPackageDirs;
    ICacheGetter* m_cacheGetter = nullptr;
    ICacheFlushControler* m_cacheFlushControler = nullptr;
    StyleColorMap m_skinColors;
    StyleColorMap m_styleColors;
    QString m_colorGroup;
    DimensionType m_dimension = DimensionNone;
};
