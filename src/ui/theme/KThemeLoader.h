#pragma once

#include "platform/Export.h"
#include "ui/theme/IKThememLoader.h"

#include <QObject>
#include <QStringList>

#include <memory>

class KFontLoader;
class KIconSearchPathParser;

// The theme of a skin. Reads theme files into classes and provides their values. The user's own changes are
// stored separately, so that they can be saved and restored. Owned by its skin.
class CORVANE_EXPORT KThemeLoader : public QObject, public IKThememLoader
{
    Q_OBJECT

public:
    explicit KThemeLoader(QObject* parent = nullptr);
    ~KThemeLoader() override;

    // Reads a theme file and its imports into the classes that are already loaded. Later values replace
    // earlier ones. Images are searched in imageDirectories. Returns false if the file can't be read.
    virtual bool setupXml(const QString& file, const QStringList& imageDirectories, bool loadPrivate,
                          bool keepPaletteNames);
    // Uses a theme that savePrepared() has made from the same files, instead of reading them with setupXml().
    // Returns false if it can't be used, for example because a file has changed.
    bool setupPrepared(const QString& path, const QStringList& files, const QStringList& imageDirectories);
    // Returns whether the classes come from a prepared theme.
    bool isPrepared() const;
    // Saves the classes that were read. If the theme has something that can't be prepared, sets `error` and
    // returns false.
    bool savePrepared(const QString& path, QString& error) const;
    // Removes all classes, including the user's changes. Call restoreUserCfg() to read these again.
    virtual void resetXml(bool clearHooksAndSubThemes);

    // From now on, reads the file at overridePath after every import of a file named fileName. The first call
    // for a name is valid until resetXml() is called.
    void setXmlOverridedFilePath(const QString& fileName, const QString& overridePath);
    void setIgnoreImportFlag(bool ignore);
    bool needIgnoreImportFlag() const;

    // Sets the parser that gets the theme files' elements for icon folders. The skin owns it.
    void setIconPathParser(KIconSearchPathParser* parser);
    // Sets the loader that gets the theme files' element for the font. The skin owns it.
    void setFontLoader(KFontLoader* loader);
    QString relativeResourcePath() const;

    // Removes all changes of the user.
    void clearUserCfg();
    // Saves the user's changes if there are new ones. If the user has no changes any more, removes the file.
    void saveUserCfg(const QString& path);
    bool restoreUserCfg(const QString& path);

    QColor getColor(const QString& themeClass, const QString& property, const QColor& fallback,
                    bool* found = nullptr, bool flag = true) override;
    QGradient getGradient(const QString& themeClass, const QString& property, const QGradient& fallback,
                          bool* found = nullptr) const override;
    QImage getImage(const QString& themeClass, const QString& property, const QImage& fallback,
                    bool* found = nullptr) override;
    QImage getScaledImage(const QString& themeClass, const QString& property, const QSize& size,
                          Qt::AspectRatioMode mode, const QImage& fallback, bool* found = nullptr) override;
    QString getImageHref(const QString& themeClass, const QString& property, const QString& fallback,
                         bool* found = nullptr) override;
    int getHint(const QString& themeClass, const QString& property, int fallback,
                bool* found = nullptr) override;
    QFont getFont(const QString& themeClass, const QString& property, const QFont& fallback,
                  bool* found = nullptr, bool ignoreGlobalUserStyle = false) override;
    bool hasThemeClass(const QString& themeClass) override;
    bool hasThemeImage(const QString& themeClass) override;
    QColor getBaseColor() const override;
    void setBaseColor(const QColor& color) override;

    bool hasUserImageHref(const QString& themeClass, const QString& property) override;
    void setUserImageHref(const QString& themeClass, const QString& property, const QString& href) override;
    QString getUserImageHref(const QString& themeClass, const QString& property,
                             const QString& fallback) override;
    void removeUserImageHref(const QString& themeClass, const QString& property) override;
    bool hasUserHint(const QString& themeClass, const QString& property) override;
    void setUserHint(const QString& themeClass, const QString& property, int value) override;
    int getUserHint(const QString& themeClass, const QString& property, int fallback) override;
    void removeUserHint(const QString& themeClass, const QString& property) override;
    bool hasUserColor(const QString& themeClass, const QString& property) override;
    void setUserColor(const QString& themeClass, const QString& property, const QColor& color) override;
    QColor getUserColor(const QString& themeClass, const QString& property, const QColor& fallback) override;
    void removeUserColor(const QString& themeClass, const QString& property) override;
    bool hasUserGradient(const QString& themeClass, const QString& property) override;
    void setUserGradient(const QString& themeClass, const QString& property, QGradient* gradient) override;
    QGradient getUserGradient(const QString& themeClass, const QString& property,
                              const QGradient& fallback) override;
    void removeUserGradient(const QString& themeClass, const QString& property) override;
    bool hasUserFont(const QString& themeClass, const QString& property) override;
    void setUserFont(const QString& themeClass, const QString& property, const QFont& font) override;
    QFont getUserFont(const QString& themeClass, const QString& property, const QFont& fallback) override;
    void removeUserFont(const QString& themeClass, const QString& property) override;
    bool hasUserThemeClass(const QString& themeClass) override;
    void removeUserThemeClass(const QString& themeClass) override;

    QList<QColor> getIconThemeColor(const QString& name, const QColor& color) override;
    QMap<QString, int> getPropHintsMap(const QString& themeClass) override;
    QMap<QString, QFont> getPropFontsMap(const QString& themeClass) override;
    QMap<QString, QColor> getPropColorsMap(const QString& themeClass) override;
    QMap<QString, QString> getPropPaletteNamesMap(const QString& themeClass) override;
    QString getRefBaseStyleClassName(const QString& themeClass) const override;
    QString getRefEssenceStyleClassName(const QString& themeClass) const override;

    void addSubTheme(const QSharedPointer<IKThememLoader>& theme, const QString& name) override;
    void removeSubTheme(const QSharedPointer<IKThememLoader>& theme, const QString& name) override;
    void setDefaultFont(const QFont& font) override;
    QFont getThemeFont() const override;

public Q_SLOTS:
    void installHook(const QSharedPointer<IKThemeLoaderHook>& hook) override;
    void removeHook(const QSharedPointer<IKThemeLoaderHook>& hook) override;

protected:
    // Reads the part of the file that is meant for relatedName, like setupXml().
    bool setupThemeRelatedXml(const QString& file, const QString& relatedName);
    QString themeRelatedName() const;
    QString getXmlOverridedFilePath(const QString& fileName) const;

private:
    friend class KThemeFileReader;
    void setUserChangeStyle(bool changed);

    class Private;
    const std::unique_ptr<Private> d;
};
