#pragma once

#include "ui/controls/NuvoWidget.h"

#include <QIcon>

// Buttons for the first, previous, next and last page, and a field for the page's number. The owner shows the
// page when sigJumpToIndexPage() is emitted. While more pages are loading, a turning ring can replace the
// buttons for the first and last page.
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

    // Returns the index of the current page, or -1 if there is no page or the field is disabled.
    int getCurrentPageIndex() const;
    // Sets the page without emitting sigJumpToIndexPage().
    void setCurrentPageIndex(const int& page);
    int minPageIndex() const;
    void setMinPageIndex(const int& page);
    int maxPageIndex() const;
    void setMaxPageIndex(const int& page);
    void getPageIndexRanges(int& minimum, int& maximum) const;
    // Sets the range. The maximum is the first parameter.
    void setPageIndexRanges(const int& maximum, const int& minimum);

    // Returns whether the button for the first page is visible. If it is hidden, a turning ring replaces it.
    bool isFrontPageBtnVisible() const;
    void setFrontPageBtnVisible(bool visible);
    bool isEndPageBtnVisible() const;
    void setEndPageBtnVisible(bool visible);
    // Returns 0 while a turning ring replaces the button for the first page, otherwise 1.
    int frontPageSwicthStatus() const;
    void setFrontPageSwicthStatus(const int& status);
    int endPageSwicthStatus() const;
    void setEndPageSwicthStatus(const int& status);
    // Returns whether buttons that lead to no page are disabled.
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

    // Returns whether the field for the page's number is visible.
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
