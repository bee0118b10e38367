#include "Pages.h"
#include "pages/WindowPictures.h"

#include "apps/loading/KAppLoadFailedWindow.h"
#include "apps/loading/KAppLoadWidget.h"
#include "apps/loading/KAppLoadingDialog.h"
#include "apps/loading/KAppTipWidget.h"
#include "ui/controls/NuvoCloseButton.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QPushButton>

// Shows the windows that users see while an app is loaded and if that fails.

namespace {

class Load : public KAppLoadWidget
{
public:
    explicit Load(QWidget* parent)
        : KAppLoadWidget(parent)
    {
        initUI();
        setTitleText("Loading Sums");
        setContentText("40%");
        setProgressValue(40);
        setBtnText("Background");
        for (QAbstractButton* const button : {closeButton(), bottomButton()})
            connect(button, &QAbstractButton::clicked, this, &QWidget::close);
        connect(minimiseButton(), &QAbstractButton::clicked, this, &QWidget::showMinimized);
    }

    using KAppLoadWidget::updateToFailedMode;
};

QWidget* loading(QWidget* parent)
{
    return new Load(parent);
}

QWidget* failed(QWidget* parent)
{
    auto* const window = new Load(parent);
    window->setTitleText("Sums couldn't be loaded");
    window->setContentText("Check your connection and try again.");
    window->setBtnText("OK");
    window->updateToFailedMode();
    return window;
}

QWidget* custom(QWidget* parent)
{
    auto* const window = new Load(parent);
    window->setSubTitleText("This takes about a minute, only the first time.");
    window->setContentVisible(false);
    window->setExtendContent(KDrawHelper::loadIcon("reminder_surface_information_l"), "You can keep working");
    window->setTitleText("Loading the assistant");
    window->setCustomStyle("GalleryAppLoad");
    return window;
}

QWidget* small(QWidget* parent)
{
    auto* const window = new KAppLoadingDialog(parent, nullptr, "Loading charts…", "Cancel");
    window->onProgressUpdate(200, 50);
    return window;
}

QWidget* notice(QWidget* parent)
{
    return new KAppLoadFailedWindow(parent, "Sums");
}

class Tip : public KAppTipWidget
{
public:
    explicit Tip(QWidget* parent)
        : KAppTipWidget(parent)
    {
        initUI();
        m_title->setText("Sums can now subtract");
        m_content->setText("Type a minus sign before a number.");
        m_button->setText("Got it");
        connect(m_button, &QPushButton::clicked, this, &QWidget::close);
        connect(m_closeButton, &NuvoCloseButton::clicked, this, &QWidget::close);
    }
};

QWidget* tip(QWidget* parent)
{
    return new Tip(parent);
}

const Page page(PageGroup::Windows, "app-windows", "Apps that load",
                "Progress, errors and tips while an app is installed",
                "KAppLoadWindow, KAppLoadingWindow, KAppLoadFailedWindow", [] {
                    return pageOfWindows({{"Loading an app", loading},
                                          {"Loading failed", failed},
                                          {"A look of its own", custom},
                                          {"Loading a plug-in", small},
                                          {"A short notice", notice},
                                          {"A tip", tip}});
                });

} // namespace
