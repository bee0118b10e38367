#pragma once

#include "ui/controls/NuvoWidget.h"

#include <QIcon>

class NuvoLabel;

// Fills a view that has nothing to show: with an icon, a title, a text, and either two buttons or a short
// line with a link.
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

    // Returns the title. Setting an empty title does nothing. Use setPrimaryTextVisible() to hide it.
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
    // Returns whether the short line is visible. Showing it hides the buttons. Hiding it doesn't show them
    // again.
    bool getBrieflyVisible() const;
    void setBrieflyVisible(bool visible);

    QSize getPlaceholderIconSize() const;
    void setPlaceholderIconSize(const QSize& size);
    QSize getPlaceholderAreaSize() const;
    void setPlaceholderAreaSize(const QSize& size);
    int getPlaceholderIconTextSpacing() const;
    void setPlaceholderIconTextSpacing(int spacing);
    // Returns the text's width. If it is 0, the text is in a narrow or a wide column, depending on its
    // length.
    int getDetailedLabelWidth() const;
    void setDetailedLabelWidth(int width);
    bool getDetailedLabelSizeFlag() const;
    void setDetailedLabelMaxSizeFlag(bool prefersWide);
    void assignDetailedLabelColor(const QColor& color);

    // Replaces all contents with `widget`.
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
