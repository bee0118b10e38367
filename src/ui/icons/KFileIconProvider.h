#pragma once

#include "platform/Export.h"

#include <QIcon>
#include <QObject>

#include <memory>

class QFileInfo;
struct KFileIconProviderTask;

// The icons of files and folders: the suite's own for its documents, and the desktop's for others. Owned by
// the application object. GUI thread only.
class CORVANE_EXPORT KFileIconProvider : public QObject
{
    Q_OBJECT

public:
    // Returns the only instance, or null if there is no application object.
    static KFileIconProvider* instance();
    ~KFileIconProvider() override;

    // Loads the suite's own icons, which aren't available before. Call it once. themeFolder can be empty, or
    // a folder whose file iconthemecfg.ini names other icons.
    void initIconItems(const QString& themeFolder);
    // Returns whether the program has called initIconItems().
    bool hasIconItems() const;
    // Sets whether files that the suite saves in other programs' formats ("orvox") have its icons.
    void setSupportSaveAsOoxmlExt(bool isSupported);

    // Returns the icon immediately. If typeOnly is set, returns a null icon for files that aren't documents
    // of the suite. Other files on a network or removable medium are only accessed if nonLocal is set.
    // Otherwise, they have the icon for missing files.
    virtual QIcon icon(const QFileInfo& info, bool typeOnly, bool nonLocal);
    // Returns true and sets `answer` if the icon is known. Otherwise, returns false and looks it up in the
    // background. When an icon has been found, the observer's slot onIconGot(QIcon) is called once. Request
    // all missing icons again then.
    bool getIconAsync(QObject* observer, const QFileInfo& info, bool isBySuffix, QIcon& answer);

private Q_SLOTS:
    void onAppAboutToQuit();
    void onIconGot(const KFileIconProviderTask& task, const QStringList& iconNames);

private:
    template<typename Object>
    friend Object* perApplication();
    explicit KFileIconProvider(QObject* parent);

    int convertSuffix(const QString& suffix) const;
    QIcon typeIcon(int type);
    void loadIconItemPaths();
    QIcon getFileIcon(const QFileInfo& info);

    struct Private;
    const std::unique_ptr<Private> d;
};
