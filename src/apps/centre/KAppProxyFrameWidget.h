#pragma once

#include "platform/Export.h"

#include <QVariantMap>
#include <QWidget>

#include <memory>

class KAppAbstractLoader;
class KAppContext;
class NuvoPluginLoadCloseButton;

// Shows an app of the app centre. Once it is shown it gets the app by itself, with a loading page that lets
// the user try again, and then has the app's own widget. As a window of its own it can be moved by its
// ground, resized and closed with Escape.
//
//     auto* const frame = new KAppProxyFrameWidget(parent);
//     frame->setAppId("sums");
//     frame->show();
//
// The host can set dynamic properties before: "widgetSize" (two design pixels), "loadingPageWidget" (a
// description for KAppWidgetFactory) and "mergeLoading" (the loading page stays until the app's widget has
// loaded its content, see KAppTargetWidgetLoader).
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

    // Showing the frame does both.
    void setupUi();
    void load(bool force);

    QString appId() const;
    void setAppId(const QString& appId);
    // Null has the frame make its own, which gets the app from the catalogue. Any other one stays its
    // maker's.
    virtual void setLoader(KAppAbstractLoader* loader);
    // For the function that makes the app's widget, and for that widget's property "appContext".
    void setTargetContext(const KAppContext& context);
    KAppContext targetAppContext() const;
    // Null until the app is there.
    QWidget* targetWidget() const;
    // "startLoadTime", "needDownload" and "preload".
    virtual QVariantMap getLoadInfo() const;

    virtual void setModal(bool isModal);
    void setTitle(const QString& title);
    // The name of an icon of the app manager.
    QString iconName() const;
    virtual void setIcon(const QString& name);
    // "Window", "Tool", "FramelessWindowHint" and "MSWindowsFixedSizeDialogHint"; they replace all flags.
    QStringList windowAttrs() const;
    void setWindowAttrs(const QStringList& names);
    // "WA_DeleteOnClose".
    QVariantMap widgetAttrs() const;
    void setWidgetAttrs(const QVariantMap& attributes);
    // There is no way back.
    bool hasShadowBorder() const;
    void setHasShadowBorder(bool hasBorder);
    // Whether the user can resize it: a border that is made later lets him, and the size isn't fixed.
    bool enableDrag() const;
    void setEnableDrag(bool isEnabled);
    bool hasCloseButton() const;
    void setCloseButtonVisible(bool isVisible);
    // For apps that ask what the host leaves free: given in design pixels, answered in the screen's.
    int leftWidth() const;
    void setLeftWidth(int width);
    int topHeight() const;
    void setTopHeight(int height);
    QString uiStyle() const;
    void setUiStyle(const QString& style);

    QSize sizeHint() const override;

Q_SIGNALS:
    // For hosts and subclasses.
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
    // Called when it is shown.
    virtual void calcPos();
    virtual void sendPluginLoadInfo(const QString& event, QHash<QString, QString>& values);

    bool eventFilter(QObject* watched, QEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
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
