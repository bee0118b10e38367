#pragma once

#include "platform/Export.h"

#include <QImage>
#include <QWidget>

#include <memory>

class QStyleOption;

// Shows an image, whole or filling the widget.
class CORVANE_EXPORT NuvoBasicImageWidget : public QWidget
{
    Q_OBJECT
    Q_PROPERTY(QImage image READ image WRITE setImage NOTIFY imageChanged)
    Q_PROPERTY(DisplayPolicy displayPolicy READ displayPolicy WRITE setDisplayPolicy)

public:
    enum DisplayPolicy {
        DP_Fit,   // as large as the widget allows
        DP_Fill,  // what doesn't fit is cut off
        DP_Center // never higher than the image
    };
    Q_ENUM(DisplayPolicy)

    explicit NuvoBasicImageWidget(QWidget* parent = nullptr);
    ~NuvoBasicImageWidget() override;

    QImage image() const;
    void setImage(const QImage& image);
    // Keeps its image when there is no such file.
    void setImage(const QString& path);
    // Stays the caller's, who keeps it for as long as it is shown. Until another image comes, an empty one
    // doesn't take its place.
    void setImage(const QImage* image);
    DisplayPolicy displayPolicy() const;
    void setDisplayPolicy(DisplayPolicy policy);
    // Where the image lies; invalid without one.
    QRect displayRect() const;

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;
    int heightForWidth(int width) const override;
    virtual int widthForHeight(int height) const;

Q_SIGNALS:
    void imageChanged();

protected:
    const QImage* imageRef() const;
    // Width to height of what is shown; 0 without an image.
    virtual double displayRatio() const;
    // The part of the image, from its middle, that is shown in a place of that size.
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
