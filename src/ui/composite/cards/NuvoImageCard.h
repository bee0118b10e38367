#pragma once

#include "ui/composite/cards/NuvoCard.h"

#include <QIcon>
#include <QImage>

class NuvoImageWidget;

// A card with an image, a title below it, and a widget at the title's end.
class CORVANE_EXPORT NuvoImageCard : public NuvoCard
{
    Q_OBJECT
    Q_PROPERTY(QImage image READ image WRITE setImage)
    Q_PROPERTY(QString title READ title WRITE setTitle)
    Q_PROPERTY(QString failurePlaceholderText READ failurePlaceholderText WRITE setFailurePlaceholderText)
    Q_PROPERTY(ImageState imageState READ imageState WRITE setImageState)
    Q_PROPERTY(AspectRatio aspectRatio READ aspectRatio WRITE setAspectRatio)
    Q_PROPERTY(Qt::TextElideMode titleElideMode READ titleElideMode WRITE setTitleElideMode)

public:
    // The state of the image, with the same values as in NuvoImageWidget.
    enum ImageState { IS_Loaded, IS_Loading, IS_LazyLoading, IS_Failed };
    Q_ENUM(ImageState)
    enum AspectRatio { AR_Auto, AR_16_9, AR_9_16, AR_4_3, AR_3_4, AR_1_1 };
    Q_ENUM(AspectRatio)

    explicit NuvoImageCard(QWidget* parent = nullptr);
    ~NuvoImageCard() override;

    QImage image() const;
    void setImage(const QImage& image);
    ImageState imageState() const;
    void setImageState(ImageState state);
    AspectRatio aspectRatio() const;
    void setAspectRatio(AspectRatio ratio);
    QIcon failurePlaceholderIcon() const;
    void setFailurePlaceholderIcon(const QIcon& icon);
    QString failurePlaceholderText() const;
    void setFailurePlaceholderText(const QString& text);

    QString title() const;
    void setTitle(const QString& title);
    QIcon titleIcon() const;
    void setTitleIcon(const QIcon& icon);
    // Returns where a title that is too long is elided. With Qt::ElideNone, it is shown completely.
    Qt::TextElideMode titleElideMode() const;
    void setTitleElideMode(Qt::TextElideMode mode);
    // Returns the widget at the title's end, which is a button by default.
    QWidget* titleSuffixWidget();
    // Sets the widget at the title's end. The previous one is deleted if it was created as the card's child,
    // else it loses its parent.
    void setTitleSuffixWidget(QWidget* widget);

    QSize sizeHint() const override;

protected:
    QBoxLayout* ensureMainLayout() override;
    void onThemeClassChanged() override;

private:
    NuvoImageWidget* ensureView();
    void ensureTitleRow();
    void ensureTitle();
    void placeSuffix();
    void updateLook();

    class Private;
    const std::unique_ptr<Private> d;
};
