#pragma once

#include "apps/loading/AppPanel.h"

class QAbstractButton;
class QIcon;

// A panel that shows how an app is being downloaded, with a title, the progress and one button. If the load
// fails, it shows a message and can't be used again. KAppLoadWindow connects it to an app.
class CORVANE_EXPORT KAppLoadWidget : public AppPanel
{
    Q_OBJECT

public:
    explicit KAppLoadWidget(QWidget* parent = nullptr);
    ~KAppLoadWidget() override;

    void setTitleText(const QString& text);
    // Sets the text below the title.
    void setSubTitleText(const QString& text);
    void setContentText(const QString& text);
    QString contentText() const;
    void setContentVisible(bool isVisible);
    void setBtnText(const QString& text);
    // Sets an icon and a text beside the button. Neither may be empty.
    void setExtendContent(const QIcon& icon, const QString& text);
    void setHideSubTileWhenFail(bool isHidden);
    // Sets the progress in per cent.
    void setProgressValue(double percent);
    // Replaces the theme class "KAppLoadWidget". The class defines "background", "title", "subTitle",
    // "button-background", a gradient "progressBar" and others.
    void setCustomStyle(const QString& themeClass);

protected:
    void initUI();
    void updateToFailedMode();
    bool event(QEvent* event) override;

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
