#pragma once

#include "ui/composite/cards/NuvoBasicImageWidget.h"

// An image on a canvas, with an optional fixed aspect ratio. While the image is loading, a turning ring
// replaces it. If loading fails, an icon and a text are shown.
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
        IS_LazyLoading, // shows the present image until a better one is loaded
        IS_Failed
    };
    Q_ENUM(ImageState)
    // The ratio of the canvas's width to its height. AR_Auto is the image's own ratio.
    enum AspectRatio { AR_Auto, AR_16_9, AR_9_16, AR_4_3, AR_3_4, AR_1_1 };
    Q_ENUM(AspectRatio)

    explicit NuvoImageWidget(QWidget* parent = nullptr);
    ~NuvoImageWidget() override;

    ImageState imageState() const;
    void setImageState(ImageState state);
    AspectRatio aspectRatio() const;
    void setAspectRatio(AspectRatio ratio);
    // Returns the colour that was set. If it is invalid, the theme's is used.
    QColor canvasColor() const;
    void setCanvasColor(const QColor& color);
    bool isCanvasVisible() const;
    void setCanvasVisible(bool visible);

    QIcon failStateIcon() const;
    void setFailStateIcon(const QIcon& icon);
    QString failStateText() const;
    void setFailStateText(const QString& text);
    // Returns the widget with the text that is shown if loading fails. The owner can change its look.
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
