#pragma once

#include "ui/controls/NuvoButton.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/popups/KArrowWidget.h"
#include "ui/theme/NuvoSkin.h"
#include "ui/windows/KFrameMenu.h"

#include <QGridLayout>
#include <QHideEvent>
#include <QLabel>
#include <QMouseEvent>
#include <QPainter>
#include <QPointer>

#include <memory>

// Creates pages that show windows as images, which change with the skin, each with a button that opens the
// window.

struct WindowSample
{
    const char* title;
    QWidget* (*create)(QWidget* parent);
};

// Returns an image of the window. Without a compositor, the window ends at its mask and has no shadow.
inline QPixmap grabShape(QWidget& window)
{
    const QPixmap whole = window.grab();
    if (window.mask().isEmpty())
        return whole;
    QPixmap picture(whole.size());
    picture.setDevicePixelRatio(whole.devicePixelRatio());
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    painter.setClipRegion(window.mask());
    painter.drawPixmap(0, 0, whole);
    return picture;
}

inline QPixmap pictureOf(const WindowSample& sample)
{
    const std::unique_ptr<QWidget> window(sample.create(nullptr));
    window->setAttribute(Qt::WA_DontShowOnScreen);
    window->show();
    QPixmap picture = grabShape(*window);
    if (!window->testAttribute(Qt::WA_TranslucentBackground)) {
        // An opaque window gets a frame from the desktop or from its border. The image has an edge instead.
        QPainter painter(&picture);
        painter.setPen(KDrawHelper::getColorFromTheme("CommonThemePalette", "border", Qt::gray));
        painter.drawRect(window->rect().adjusted(0, 0, -1, -1));
    }
    return picture;
}

// An image of a window. A click on it clicks the button that opens the window.
class WindowPicture : public QLabel
{
public:
    WindowPicture(const QString& name, QAbstractButton* button)
        : m_button(button)
    {
        setAccessibleName("Picture: " + name);
        setCursor(Qt::PointingHandCursor);
    }

protected:
    void mouseReleaseEvent(QMouseEvent* event) override
    {
        if (event->button() == Qt::LeftButton && rect().contains(event->pos()))
            m_button->click();
    }

private:
    QAbstractButton* const m_button;
};

// A page that closes its windows when another page is shown.
class PageOfWindows : public QWidget
{
public:
    void closeWithPage(QWidget* window) { m_windows << window; }

protected:
    void hideEvent(QHideEvent* event) override
    {
        if (event->spontaneous())
            return;
        for (const QPointer<QWidget>& window : std::exchange(m_windows, {})) {
            if (window)
                window->close();
        }
    }

private:
    QList<QPointer<QWidget>> m_windows;
};

inline void openWindow(const WindowSample& sample, QWidget* button, PageOfWindows* page)
{
    QWidget* const window = sample.create(button->window());
    page->closeWithPage(window);
    window->setAttribute(Qt::WA_DeleteOnClose);
    if (auto* const menu = qobject_cast<KFrameMenu*>(window)) {
        menu->popup(button->mapToGlobal({0, button->height()}));
        return;
    }
    if (const auto* const bubble = qobject_cast<KArrowWidget*>(window)) {
        window->setWindowFlags(Qt::Popup | Qt::FramelessWindowHint | Qt::NoDropShadowWindowHint);
        window->move(button->mapToGlobal({button->width() / 2, button->height()}) -
                     QPoint(bubble->getStartOffset() + bubble->getBlurRadius(), 0));
    }
    window->show();
}

inline QWidget* pageOfWindows(const QVector<WindowSample>& samples)
{
    auto* page = new PageOfWindows;
    auto* layout = new QGridLayout(page);
    for (int place = 0; place < samples.size(); ++place) {
        const WindowSample& sample = samples[place];
        auto* button = new NuvoButton(sample.title);
        button->getThemeSupports()->setFocusFrameEnabled(true);
        QObject::connect(button, &NuvoButton::clicked, button, [=] { openWindow(sample, button, page); });
        auto* picture = new WindowPicture(sample.title, button);
        const auto paint = [=] { picture->setPixmap(pictureOf(sample)); };
        paint();
        QObject::connect(KDrawHelper::currentSkin(), &NuvoSkin::skinChanged, picture, paint);
        layout->addWidget(button, place, 0, Qt::AlignTop);
        layout->addWidget(picture, place, 1, Qt::AlignTop | Qt::AlignLeft);
    }
    layout->setRowStretch(samples.size(), 1);
    layout->setColumnStretch(1, 1);
    return page;
}
