#pragma once

#include "platform/Export.h"
#include "platform/kbase/IUnknown.h"

#include <QEvent>
#include <QObject>
#include <QVariantMap>

class QPoint;
class QWidget;

// Gives pages and widgets access to a program's windows and documents. Programs derive a class and return its
// object from KCoreApplication::clientService(). Functions that a program doesn't override do nothing.
class CORVANE_EXPORT KClientSvrProxy : public QObject
{
    Q_OBJECT

public:
    explicit KClientSvrProxy(QObject* parent = nullptr);
    ~KClientSvrProxy() override;

    // Returns the name of the dynamic property that marks windows which belong to another window and move
    // with it.
    static QString subOwnedWindowFlagPropName();

    virtual void addBrowserPage(QWidget* parent, const QString& url, bool isToolBarVisible,
                                const QVariantMap& extra);
    virtual void addLumioPage(QWidget* parent, const QString& action, const QString& parameters);
    virtual void createDocumentFromType(QWidget* parent, const QString& type, const QString& source,
                                        bool goToNewDocuments, const QVariantMap& extra);
    virtual void forwardWebWidgetMouseEvent(QWidget* widget, QEvent::Type type, const QPoint& position);
    // Called when the user drags the widget's window by the given distance. Restores a maximised window under
    // the cursor.
    virtual void dragContainerWindow(QWidget* widget, const QPoint& distance);
    virtual void mainWindowClosed(QWidget* window);
    virtual void mainWindowMinimized(QWidget* window);
    virtual void mainWindowRestoreMaximized(QWidget* window);
    // Called to open a document. Return false if the program doesn't open it.
    virtual bool launchDocument(QWidget* parent, const QString& path);
    // Called when a page asks the program to open an app. Return S_OK if the program has opened it.
    virtual HRESULT runAppWithMode(QObject* caller, const QVariantMap& parameters);
};
