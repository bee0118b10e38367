#pragma once

#include "ui/controls/NuvoWidget.h"

#include <QIcon>

class NuvoLabel;

// Stands in a view that has nothing to show: a picture, a title and a text, then either two buttons or a
// short line with a link.
class CORVANE_EXPORT NuvoEmptyStateWidget : public NuvoWidget
{
    Q_OBJECT
    Q_PROPERTY(bool primaryTextVisible READ getPrimaryTextVisible WRITE setPrimaryTextVisible)
    Q_PROPERTY(bool detailedTextVisible READ getDetailedTextVisible WRITE setDetailedTextVisible)
    Q_PROPERTY(bool brieflyVisible READ getBrieflyVisible WRITE setBrieflyVisible)
    Q_PROPERTY(bool assistBtnVisible READ getAssistBtnVisible WRITE setAssistBtnVisible)
    Q_PROPERTY(bool majorBtnVisible READ getMajorBtnVisible WRITE setMajorBtnVisible)
    Q_PROPERTY(bool placeholderIconVisible READ getPlaceholderIconVisible WRITE setPlaceholderIconVisible)
    Q_PROPERTY(QSize size READ getPlaceholderIconSize WRITE setPlaceholderIconSize)
    Q_PROPERTY(int detailedLabelWidth READ getDetailedLabelWidth WRITE setDetailedLabelWidth)
    Q_PROPERTY(
        int placeholderIconTextSpacing READ getPlaceholderIconTextSpacing WRITE setPlaceholderIconTextSpacing)
    Q_PROPERTY(bool detailedLabelSizeFlag READ getDetailedLabelSizeFlag WRITE setDetailedLabelMaxSizeFlag)
    Q_PROPERTY(QString primaryContent READ getPrimaryTitleText WRITE setPrimaryTitleText)
    Q_PROPERTY(QString detailContent READ getDetailedTitleText WRITE setDetailedTitleText)
    Q_PROPERTY(QString brieflyTitleText READ getBrieflyTitleText WRITE setBrieflyTitleText)
    Q_PROPERTY(QString brieflyBtnText READ getBrieflyBtnText WRITE setBrieflyBtnText)
    Q_PROPERTY(QString assistBtnText READ getAssistBtnText WRITE setAssistBtnText)
    Q_PROPERTY(QString majorBtnText READ getMajorBtnText WRITE setMajorBtnText)

public:
    explicit NuvoEmptyStateWidget(QWidget* parent = nullptr);
    ~NuvoEmptyStateWidget() override;

    // Empty texts and icons change nothing: hide what isn't wanted.
    QString getPrimaryTitleText() const;
    void setPrimaryTitleText(const QString& text);
    QString getDetailedTitleText() const;
    void setDetailedTitleText(const QString& text);
    QString getBrieflyTitleText() const;
    void setBrieflyTitleText(const QString& text);
    QString getBrieflyBtnText() const;
    void setBrieflyBtnText(const QString& text);
    QString getAssistBtnText() const;
    void setAssistBtnText(const QString& text);
    QString getMajorBtnText() const;
    void setMajorBtnText(const QString& text);
    QIcon getPlaceholderIcon() const;
    void setPlaceholderIcon(const QIcon& icon);

    bool getPrimaryTextVisible() const;
    void setPrimaryTextVisible(bool visible);
    bool getDetailedTextVisible() const;
    void setDetailedTextVisible(bool visible);
    bool getPlaceholderIconVisible() const;
    void setPlaceholderIconVisible(bool visible);
    bool getAssistBtnVisible() const;
    void setAssistBtnVisible(bool visible);
    bool getMajorBtnVisible() const;
    void setMajorBtnVisible(bool visible);
    // Hides the buttons for good; they stay hidden when the line goes.
    bool getBrieflyVisible() const;
    void setBrieflyVisible(bool visible);

    QSize getPlaceholderIconSize() const;
    void setPlaceholderIconSize(const QSize& size);
    QSize getPlaceholderAreaSize() const;
    void setPlaceholderAreaSize(const QSize& size);
    int getPlaceholderIconTextSpacing() const;
    void setPlaceholderIconTextSpacing(int spacing);
    // 0 lets the text choose between a narrow and a wide column; with the flag a wide line comes before two
    // lines.
    int getDetailedLabelWidth() const;
    void setDetailedLabelWidth(int width);
    bool getDetailedLabelSizeFlag() const;
    void setDetailedLabelMaxSizeFlag(bool prefersWide);
    void assignDetailedLabelColor(const QColor& color);

    // Takes the place of everything.
    void setCustomContentWidget(QWidget* widget);

Q_SIGNALS:
    void sigAssistButtonClicked();
    void sigMajorButtonClicked();
    void sigBrieflyLinkClicked();

private:
    void ensureContentUI();
    void updateDetailedLabelSize();
    int suitableDetailedWidth() const;
    void updateSpacers();

    class Private;
    const std::unique_ptr<Private> d;
};
