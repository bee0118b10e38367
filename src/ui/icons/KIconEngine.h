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

// The engine of a themed icon. Searches the files for a name, or for up to four names separated by ";", when
// the icon is first measured or painted. The style classes in its SVG files define its colours:
// "IconBaseColor" for classes that begin with "skinbase", "IconThemeColor" for "skintheme", and others by
// name, with "_hover", "_click" and "_disable" for these looks. Created by the icon loader and owned by its
// QIcon.
class CORVANE_EXPORT CORVANE_OWN_NAME KIconEngine : public QIconEngine
{
public:
    // A QIcon mode and state in one number.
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
    void addPixmap(const QPixmap& pixmap, QIcon::Mode mode, QIcon::State state) override;
    QString key() const override;
    QIconEngine* clone() const override;
    bool write(QDataStream& out) const override;
    void virtual_hook(int id, void* data) override;

    // Loads the icon if it isn't loaded yet.
    virtual void ensureLoaded();
    // Loads the icon if necessary. Returns whether there is one.
    bool load();
    // Removes the loaded icon, but not its colours. The next use loads it again.
    void unload();
    // Removes the loaded icon and its colours. The next use loads it again.
    void reset();
    // Loads and paints the icon again in the same colours.
    virtual void resetDeviceDependentResources();

    QIcon icon() const { return m_icon; }
    IconType type() const { return m_type; }
    QString relatedSubPackage() const { return m_relatedSubPackage; }

    void setSearchDirs(const QVector<IconDir>& dirs) { m_searchDirs = dirs; }
    void setRelativeDirs(const QMultiHash<QString, IconDir>& dirs) { m_relativeDirs = dirs; }
    void setSubPackageDirs(const QHash<QString, QStringList>& dirs) { m_subPackageDirs = dirs; }
    // Doesn't take ownership of `getter`, which must exist longer than this engine.
    void setCacheGetter(ICacheGetter* getter) { m_cacheGetter = getter; }
    // Doesn't take ownership of `controler`, which must exist longer than this engine.
    void setCacheFlushControler(ICacheFlushControler* controler) { m_cacheFlushControler = controler; }
    // Sets the icon's colours. colorGroup is the name of their group, or empty.
    void setStyleColorMap(const StyleColorMap& colors, const QString& colorGroup);
    // Sets the colours for the next load. Does nothing if they are the same.
    void recolor(const StyleColorMap& colors, const QString& colorGroup);
    StyleColorMap getStyleColorMap() const { return m_styleColors; }
    // Sets the colours of style classes that setStyleColorMap() leaves out.
    void setSkinColors(const StyleColorMap& colors) { m_skinColors = colors; }
    void setDimensionType(DimensionType dimension) { m_dimension = dimension; }
    DimensionType getDimensionType() const { return m_dimension; }
    // Sets whether bitmaps in folders of an unknown type get the base colour.
    void setEnableChangePngBaseClr(bool enable) { m_changesPngBaseColor = enable; }
    void setPngPriority(bool priority) { m_pngPriority = priority; }
    // Sets a number that distinguishes new files from cached ones of the same name.
    void setRevision(int revision) { m_revision = revision; }

    // Returns "_hover", "_click", "_disable" or an empty string.
    static QString pseudoSuffix(QIcon::Mode mode);
    static void splitIconMixedMode(IconMixedMode mixed, QIcon::Mode& mode, QIcon::State& state);
    // Returns the image in the hue and saturation of `base`.
    static QImage changePngBaseColor(const QColor& base, const QImage& image);
    static QImage changePngBaseColorByTable(const QColor& base, const QImage& image,
                                            const QVector<QRgb>& colorTable);
    static QImage changePngBaseColorByPixel(const QColor& base, const QImage& image);

protected:
    // The modes of names that are separated by ";", in their order.
    static constexpr IconMixedMode ModesOfNames[] = {NormalOff, ActiveOff, SelectedOff, DisabledOff};

    KIconEngine(const KIconEngine& other);

    // Finds the files of the icon and adds them.
    virtual void loadIcon();
    void findPaths(const QString& names, IconFiles& files);
    void addFiles(const IconFiles& files);
    void setType(IconType type) { m_type = type; }
    // Sets the name for the next load.
    void setIconName(const QString& name) { m_iconName = name; }
    const QVector<IconDir>& searchDirs() const { return m_searchDirs; }
    bool isLoaded() const { return m_loaded; }
    // Uses an icon that was loaded before, in the current colours.
    void takeIcon(const QIcon& icon);

    // Finds the files of a name in a shared folder, with their sizes and looks.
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
