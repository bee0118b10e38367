#pragma once

#include "GalleryApplication.h"
#include "GalleryWindow.h"
#include "Host.h"
#include "Pages.h"
#include "support/EventLoopTest.h"

#include <QAbstractButton>
#include <QLabel>

// The gallery with one of its pages and the cloud service, and functions that read and click like a user.
class GalleryProgram : public support::EventLoopTest
{
public:
    explicit GalleryProgram(const char* page)
    {
        setUpSkin(application, false);
        window = std::make_unique<GalleryWindow>();
        window->showPage(pageIndex(page));
        window->show();
        application.startCloudService();
    }

    // Waits until a label begins with the text.
    bool waitForText(const QString& text) const
    {
        return waitFor([&] {
            const QList<QLabel*> labels = window->findChildren<QLabel*>();
            return std::any_of(labels.begin(), labels.end(), [&](const QLabel* label) {
                return label->isVisible() && label->text().startsWith(text);
            });
        });
    }
    void click(const QString& text) const
    {
        for (QAbstractButton* const button : window->findChildren<QAbstractButton*>()) {
            if (button->isVisible() && button->text().remove('&') == text)
                button->click();
        }
    }

    int argumentCount = 1;
    char programName[8] = "gallery";
    char* arguments[2] = {programName, nullptr};
    GalleryApplication application{argumentCount, arguments};
    std::unique_ptr<GalleryWindow> window;
};
