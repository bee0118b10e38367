#pragma once

#include "ui/composite/cards/NuvoBasicImageWidget.h"

// An image on a canvas, in a fixed aspect ratio if wanted. While it is being fetched a ring turns in its
// place, and when that fails an icon and a text say so.
class CORVANE_EXPORT NuvoImageWidget : public NuvoBasicImageWidget
{
    Q_OBJECT
    Q_PROPERTY(ImageState imageState READ imageState WRITE setImageState)
    Q_PROPERTY(AspectRatio aspectRatio READ aspectRatio WRITE setAspectRatio)
    Q_PROPERTY(QColor canvasColor READ canvasColor WRITE setCanvasColor)
    Q_PROPERTY(QIcon failStateIcon READ failStateIcon WRITE setFailStateIcon)
    Q_PROPERTY(QString failStateText READ failStateText WRITE setFailStateText)
    Q_PROPERTY(bool isCanvasVisible READ isCanvasVisible WRITE setCanvasVisible)

public:
    enum ImageState {
        IS_Loaded,
        IS_Loading,
        IS_LazyLoading, // the present image is seen until a better one comes
        IS_Failed
    };
    Q_ENUM(ImageState)
    // Auto is the image's own.
    enum AspectRatio { AR_Auto, AR_16_9, AR_9_16, AR_4_3, AR_3_4, AR_1_1 };
    Q_ENUM(AspectRatio)

    explicit NuvoImageWidget(QWidget* parent = nullptr);
    ~NuvoImageWidget() override;

    ImageState imageState() const;
    void setImageState(ImageState state);
    AspectRatio aspectRatio() const;
    void setAspectRatio(AspectRatio ratio);
    // The theme's until one is set.
    QColor canvasColor() const;
    void setCanvasColor(const QColor& color);
    bool isCanvasVisible() const;
    void setCanvasVisible(bool visible);

    QIcon failStateIcon() const;
    void setFailStateIcon(const QIcon& icon);
    QString failStateText() const;
    void setFailStateText(const QString& text);
    // For looks of the owner's own.
    QWidget* failStateTextWidget();
    QWidget* loadingWidget();

protected:
    double displayRatio() const override;
    QSize sourceSize(const QSize& available) const override;
    void drawImage(QPainter* painter, QStyleOption* option) override;
    virtual void drawCanvas(QPainter* painter, QStyleOption* option);
    void paintEvent(QPaintEvent* event) override;

private:
    void addStateView(QWidget* view);
    void ensureLoadingView();
    void ensureFailureView();

    class Private;
    const std::unique_ptr<Private> d;
};
