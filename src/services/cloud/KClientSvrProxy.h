#pragma once

#include "platform/Export.h"
#include "platform/kbase/IUnknown.h"

#include <QEvent>
#include <QObject>
#include <QVariantMap>

class QPoint;
class QWidget;

// What a program's own windows and documents offer to pages and widgets. A program derives its own and hands
// it out (KCoreApplication::clientService); what it doesn't offer does nothing.
class CORVANE_EXPORT KClientSvrProxy : public QObject
{
    Q_OBJECT

public:
    explicit KClientSvrProxy(QObject* parent = nullptr);
    ~KClientSvrProxy() override;

    // The dynamic property of windows that belong to another one, with which they move.
    static QString subOwnedWindowFlagPropName();

    virtual void addBrowserPage(QWidget* parent, const QString& url, bool isToolBarVisible,
                                const QVariantMap& extra);
    virtual void addLumioPage(QWidget* parent, const QString& action, const QString& parameters);
    virtual void createDocumentFromType(QWidget* parent, const QString& type, const QString& source,
                                        bool goToNewDocuments, const QVariantMap& extra);
    virtual void forwardWebWidgetMouseEvent(QWidget* widget, QEvent::Type type, const QPoint& position);
    // The user drags the widget's window by this distance. A maximised one is restored under the cursor.
    virtual void dragContainerWindow(QWidget* widget, const QPoint& distance);
    virtual void mainWindowClosed(QWidget* window);
    virtual void mainWindowMinimized(QWidget* window);
    virtual void mainWindowRestoreMaximized(QWidget* window);
    virtual bool launchDocument(QWidget* parent, const QString& path);
    // S_OK when the program has opened the application itself.
    virtual HRESULT runAppWithMode(QObject* caller, const QVariantMap& parameters);
};
