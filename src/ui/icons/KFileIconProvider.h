#pragma once

#include "platform/Export.h"

#include <QIcon>
#include <QObject>

#include <memory>

class QFileInfo;
struct KFileIconProviderTask;

// The icons of files and folders: the suite's own for the documents that it knows, else those of the desktop.
// There is one for the process, which the application object owns. GUI thread only.
class CORVANE_EXPORT KFileIconProvider : public QObject
{
    Q_OBJECT

public:
    // Null without an application object.
    static KFileIconProvider* instance();
    ~KFileIconProvider() override;

    // A program calls this once, before it asks for icons; until then the suite's own are missing. The folder
    // is that of an icon theme, whose file iconthemecfg.ini names icons of its own; it may be empty.
    void initIconItems(const QString& themeFolder);
    // Returns whether the program has called initIconItems().
    bool hasIconItems() const;
    // Whether files that the suite saves in the format of others ("orvox") have its icons.
    void setSupportSaveAsOoxmlExt(bool isSupported);

    // At once. With typeOnly null for what isn't a document of the suite. A file on a network or a removable
    // medium isn't looked at unless nonLocal is set, and has the icon for what is missing.
    virtual QIcon icon(const QFileInfo& info, bool typeOnly, bool nonLocal);
    // True when the answer is there. Otherwise the icon is looked up in the background; then the observer's
    // slot onIconGot(QIcon) is called, once however much it waits for, and the next question has its answer.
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
