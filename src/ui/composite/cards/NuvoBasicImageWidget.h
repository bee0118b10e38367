#pragma once

#include "platform/Export.h"

#include <QImage>
#include <QWidget>

#include <memory>

class QStyleOption;

// Shows an image, either completely or so that it fills the widget.
class CORVANE_EXPORT NuvoBasicImageWidget : public QWidget
{
    Q_OBJECT
    Q_PROPERTY(QImage image READ image WRITE setImage NOTIFY imageChanged)
    Q_PROPERTY(DisplayPolicy displayPolicy READ displayPolicy WRITE setDisplayPolicy)

public:
    enum DisplayPolicy {
        DP_Fit,   // the whole image, as large as possible
        DP_Fill,  // fills the widget and cuts the rest off
        DP_Center // the whole image, but not higher than its own height
    };
    Q_ENUM(DisplayPolicy)

    explicit NuvoBasicImageWidget(QWidget* parent = nullptr);
    ~NuvoBasicImageWidget() override;

    QImage image() const;
    void setImage(const QImage& image);
    // Loads the image from a file. If the file doesn't exist, leaves the present image unchanged.
    void setImage(const QString& path);
    // Shows `image` without copying it. Doesn't take ownership: the image must exist while it is shown.
    void setImage(const QImage* image);
    DisplayPolicy displayPolicy() const;
    void setDisplayPolicy(DisplayPolicy policy);
    // Returns the image's rectangle in the widget. It is invalid if there is no image.
    QRect displayRect() const;

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;
    int heightForWidth(int width) const override;
    virtual int widthForHeight(int height) const;

Q_SIGNALS:
    void imageChanged();

protected:
    const QImage* imageRef() const;
    // Returns the displayed image's width divided by its height, or 0 without an image.
    virtual double displayRatio() const;
    // Returns the size of the part of the image that fills an area of the given size. The part is in the
    // middle of the image.
    virtual QSize sourceSize(const QSize& available) const;
    virtual void drawImage(QPainter* painter, QStyleOption* option);
    double imageRatio() const;

    void paintEvent(QPaintEvent* event) override;

private:
    void show(const QImage* image);
    QSize fittedSize(const QSize& available, double ratio) const;

    class Private;
    const std::unique_ptr<Private> d;
};
