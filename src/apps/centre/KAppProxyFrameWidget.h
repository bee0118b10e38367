#pragma once

#include "platform/Export.h"

#include <QVariantMap>
#include <QWidget>

#include <memory>

class KAppAbstractLoader;
class KAppContext;
class NuvoPluginLoadCloseButton;

// A widget that shows an app of the app centre. When it becomes visible, it loads the app automatically,
// shows a loading page on which the user can try again, and then shows the app's own widget. If it is a
// window, the user can move it by its background, resize it, and close it with Escape.
//
//     auto* const frame = new KAppProxyFrameWidget(parent);
//     frame->setAppId("sums");
//     frame->show();
//
// Before showing the widget, you can set these dynamic properties: "widgetSize" (a list of width and height
// in design pixels), "loadingPageWidget" (a description for KAppWidgetFactory) and "mergeLoading" (keeps the
// loading page until the app's widget has loaded its content, see KAppTargetWidgetLoader).
class CORVANE_EXPORT KAppProxyFrameWidget : public QWidget
{
    Q_OBJECT
    Q_PROPERTY(QString appId READ appId WRITE setAppId)
    Q_PROPERTY(bool modal READ isModal WRITE setModal)
    Q_PROPERTY(QString windowTitle READ windowTitle WRITE setTitle)
    Q_PROPERTY(QString windowIcon READ iconName WRITE setIcon)
    Q_PROPERTY(QStringList windowAttrs READ windowAttrs WRITE setWindowAttrs)
    Q_PROPERTY(QVariantMap widgetAttrs READ widgetAttrs WRITE setWidgetAttrs)
    Q_PROPERTY(bool hasShadowBorder READ hasShadowBorder WRITE setHasShadowBorder)
    Q_PROPERTY(bool enableDrag READ enableDrag WRITE setEnableDrag)
    Q_PROPERTY(QString uiStyle READ uiStyle WRITE setUiStyle)
    Q_PROPERTY(bool closeButton READ hasCloseButton WRITE setCloseButtonVisible)
    Q_PROPERTY(int leftWidth READ leftWidth WRITE setLeftWidth)
    Q_PROPERTY(int topHeight READ topHeight WRITE setTopHeight)

public:
    explicit KAppProxyFrameWidget(QWidget* parent = nullptr);
    ~KAppProxyFrameWidget() override;

    // Creates the content. Called automatically when the widget is shown.
    void setupUi();
    // Starts to load the app. Called automatically when the widget is shown.
    void load(bool force);

    QString appId() const;
    void setAppId(const QString& appId);
    // Sets the object that loads the content, and doesn't take ownership of it. If `loader` is null, the
    // widget creates one that loads the app from the catalogue.
    virtual void setLoader(KAppAbstractLoader* loader);
    // Sets the context for the function that creates the app's widget, and for that widget's property
    // "appContext".
    void setTargetContext(const KAppContext& context);
    KAppContext targetAppContext() const;
    // Returns the app's widget, or null until the app has been loaded.
    QWidget* targetWidget() const;
    // Returns "startLoadTime", "needDownload" and "preload".
    virtual QVariantMap getLoadInfo() const;

    virtual void setModal(bool isModal);
    void setTitle(const QString& title);
    // Returns the name of the window's icon.
    QString iconName() const;
    // Sets the window's icon. `name` is that of an icon of the app manager.
    virtual void setIcon(const QString& name);
    QStringList windowAttrs() const;
    // Replaces all window flags. `names` can contain "Window", "Tool", "FramelessWindowHint" and
    // "MSWindowsFixedSizeDialogHint".
    void setWindowAttrs(const QStringList& names);
    QVariantMap widgetAttrs() const;
    // Sets widget attributes. The only supported one is "WA_DeleteOnClose".
    void setWidgetAttrs(const QVariantMap& attributes);
    bool hasShadowBorder() const;
    // Adds a border with a shadow. It can't be removed again.
    void setHasShadowBorder(bool hasBorder);
    // Returns whether the user can resize the widget. This requires a border that was added after
    // setEnableDrag(), and a size that isn't fixed.
    bool enableDrag() const;
    void setEnableDrag(bool isEnabled);
    bool hasCloseButton() const;
    void setCloseButtonVisible(bool isVisible);
    // Returns the width that the host leaves free on the left, in screen pixels. Read by apps.
    int leftWidth() const;
    // Sets the width that the host leaves free on the left, in design pixels.
    void setLeftWidth(int width);
    // Returns the height that the host leaves free at the top, in screen pixels. Read by apps.
    int topHeight() const;
    // Sets the height that the host leaves free at the top, in design pixels.
    void setTopHeight(int height);
    QString uiStyle() const;
    void setUiStyle(const QString& style);

    QSize sizeHint() const override;

Q_SIGNALS:
    // Emitted when the size of the content may have to change. Used by hosts and subclasses.
    void updateContentWidgetSize();
    void sigTitleBarClicked();

protected Q_SLOTS:
    virtual void onAppLoadProgress(double part);
    virtual void onAppLoadFinished(bool ok);
    virtual void onTargetLoadProgress(double part);
    virtual void onTargetLoadFinished(bool ok);
    virtual void onRetryDownload();
    virtual void onUpdateWidgetSize();

protected:
    // Called when the widget is shown. Sets its position.
    virtual void calcPos();
    virtual void sendPluginLoadInfo(const QString& event, QHash<QString, QString>& values);

    bool eventFilter(QObject* watched, QEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void closeEvent(QCloseEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;

private:
    QWidget* createLoadingPageWidget();
    void ensureLoadingPage();
    void showPage(QWidget* page);
    void takeTarget(QWidget* target);
    void loadTargetContent();
    void sendPluginLoadInfo(bool ok);
    NuvoPluginLoadCloseButton* closeButton();
    void updateCloseButtonPos();

    struct Private;
    const std::unique_ptr<Private> d;
};
