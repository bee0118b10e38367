#pragma once

#include "ui/controls/NuvoWidget.h"

#include <QIcon>

// Leads through numbered pages: to the first, the previous, the next and the last one, or to the number that
// is typed in. The owner hears sigJumpToIndexPage and shows the page. While it loads more, a ring can turn in
// the place of the outer buttons.
class CORVANE_EXPORT NuvoPageNavigator : public NuvoWidget
{
    Q_OBJECT
    Q_PROPERTY(bool editorVisible READ isInnerEditVisible WRITE setInnerEditVisible)
    Q_PROPERTY(bool frontPageBtnVisible READ isFrontPageBtnVisible WRITE setFrontPageBtnVisible)
    Q_PROPERTY(bool endPageBtnVisible READ isEndPageBtnVisible WRITE setEndPageBtnVisible)
    Q_PROPERTY(bool checkPageBtnEnabled READ isCheckPageBtnEnabled WRITE setCheckPageBtnEnabled)
    Q_PROPERTY(bool editWarningStyle READ innerEditWarningStyle WRITE setInnerEditWarningStyle)
    Q_PROPERTY(int minValue READ minPageIndex WRITE setMinPageIndex)
    Q_PROPERTY(int maxValue READ maxPageIndex WRITE setMaxPageIndex)
    Q_PROPERTY(int frontStateVal READ frontPageSwicthStatus WRITE setFrontPageSwicthStatus)
    Q_PROPERTY(int endStateVal READ endPageSwicthStatus WRITE setEndPageSwicthStatus)

public:
    explicit NuvoPageNavigator(QWidget* parent = nullptr);
    ~NuvoPageNavigator() override;

    // -1 while there is none or the field is disabled.
    int getCurrentPageIndex() const;
    // Doesn't tell the owner.
    void setCurrentPageIndex(const int& page);
    int minPageIndex() const;
    void setMinPageIndex(const int& page);
    int maxPageIndex() const;
    void setMaxPageIndex(const int& page);
    void getPageIndexRanges(int& minimum, int& maximum) const;
    // The maximum comes first.
    void setPageIndexRanges(const int& maximum, const int& minimum);

    // A ring turns in the place of a button that isn't visible.
    bool isFrontPageBtnVisible() const;
    void setFrontPageBtnVisible(bool visible);
    bool isEndPageBtnVisible() const;
    void setEndPageBtnVisible(bool visible);
    // 0 while the owner loads, else 1.
    int frontPageSwicthStatus() const;
    void setFrontPageSwicthStatus(const int& status);
    int endPageSwicthStatus() const;
    void setEndPageSwicthStatus(const int& status);
    // Whether buttons that lead nowhere are disabled.
    bool isCheckPageBtnEnabled() const;
    void setCheckPageBtnEnabled(bool check);

    QIcon getFrontPageBtnIcon() const;
    void setFrontPageBtnIcon(const QIcon& icon);
    QIcon getPrePageBtnIcon() const;
    void setPrePageBtnIcon(const QIcon& icon);
    QIcon getNextPageBtnIcon() const;
    void setNextPageBtnIcon(const QIcon& icon);
    QIcon getEndPageBtnIcon() const;
    void setEndPageBtnIcon(const QIcon& icon);
    QSize getPageBtnSize() const;
    void setPageBtnSize(const QSize& size);

    // The field with the page's number.
    bool isInnerEditVisible() const;
    void setInnerEditVisible(bool visible);
    bool isInnerEditEnabled() const;
    void setInnerEditEnabled(bool enabled);
    bool innerEditWarningStyle() const;
    void setInnerEditWarningStyle(bool warning);
    int innerEditWidth() const;
    void setInnerEditWidth(int width);
    void setInnerEditDefaultText(const QString& text);

Q_SIGNALS:
    void sigJumpToIndexPage(int page);

private Q_SLOTS:
    void onInnerEditReturnPressed();
    void onInnerEditFinished();
    void onFrontPageBtnClicked();
    void onEndPageBtnClicked();
    void onPrePageBtnClicked();
    void onNextPageBtnClicked();

private:
    void initUI();
    int innerEditNumber() const;
    QIcon iconOf(int direction) const;
    void setIconOf(int direction, const QIcon& icon);
    void jumpToPageIndex(int page);
    void updatePageBtnStatus();
    void setRange(int minimum, int maximum);

    class Private;
    const std::unique_ptr<Private> d;
};
