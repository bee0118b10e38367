#pragma once

#include "apps/loading/AppPanel.h"

class QAbstractButton;
class QIcon;

// The panel that tells how an app is fetched: title, progress and one button. When the load has failed it
// says so, and there is no way back. KAppLoadWindow makes it follow an app.
class CORVANE_EXPORT KAppLoadWidget : public AppPanel
{
    Q_OBJECT

public:
    explicit KAppLoadWidget(QWidget* parent = nullptr);
    ~KAppLoadWidget() override;

    void setTitleText(const QString& text);
    // Below the title.
    void setSubTitleText(const QString& text);
    void setContentText(const QString& text);
    QString contentText() const;
    void setContentVisible(bool isVisible);
    void setBtnText(const QString& text);
    // Beside the button. Both have to be there.
    void setExtendContent(const QIcon& icon, const QString& text);
    void setHideSubTileWhenFail(bool isHidden);
    // A percentage.
    void setProgressValue(double percent);
    // The look of a theme class of one's own, in place of "KAppLoadWidget": "background", "title",
    // "subTitle", "button-background", a gradient "progressBar" and so on.
    void setCustomStyle(const QString& themeClass);

protected:
    void initUI();
    void updateToFailedMode();

    NuvoLabel* contentLabel() const;
    QAbstractButton* minimiseButton() const;
    QAbstractButton* closeButton() const;
    QAbstractButton* bottomButton() const;

private:
    QLayout* titleRow();
    QWidget* progressArea();
    QLayout* bottomRow();
    void wrapIfTooWide(NuvoLabel* label) const;

    struct Private;
    const std::unique_ptr<Private> d;
};
