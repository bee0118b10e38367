#include "Pictures.h"

#include "GalleryWindow.h"
#include "Host.h"
#include "Pages.h"

#include <QApplication>
#include <QDir>
#include <QElapsedTimer>
#include <QImage>
#include <QThread>

#include <cstdio>

#include <private/qabstractanimation_p.h>

namespace {

// The number of steps after which animations that start with a page have ended.
constexpr int SettlingSteps = 25;
constexpr int StepTime = 16;
// The number of steps after which the highlight of a loading page is in its middle.
constexpr int SweepSteps = 7;
// The longest wait for a page, in milliseconds. A page sets its property "isBusy" while it is loading.
constexpr int LongestWait = 60000;

bool isBusy(const QWidget& window)
{
    const QList<QWidget*> widgets = window.findChildren<QWidget*>();
    return std::any_of(widgets.begin(), widgets.end(), [](const QWidget* widget) {
        return widget->isVisible() && widget->property("isBusy").toBool();
    });
}

// Advances animations step by step, so that every image shows the same step.
class AnimationSteps : public QAnimationDriver
{
public:
    AnimationSteps()
    {
        install();
        QUnifiedTimer::instance()->setConsistentTiming(true);
    }
};

void settle(const QWidget& window, AnimationSteps& animations)
{
    QElapsedTimer timer;
    timer.start();
    for (int step = 0; step < SettlingSteps && !timer.hasExpired(LongestWait); ++step) {
        QCoreApplication::processEvents(QEventLoop::AllEvents, 20);
        QThread::msleep(StepTime);
        animations.advance();
        if (isBusy(window))
            step = 0;
    }
    for (QWidget* const widget : window.findChildren<QWidget*>()) {
        if (!widget->isVisible() || widget->metaObject()->indexOfMethod("onStep()") < 0)
            continue;
        QMetaObject::invokeMethod(widget, "stop");
        for (int step = 0; step < SweepSteps; ++step)
            QMetaObject::invokeMethod(widget, "onStep");
    }
}

// Drops warnings of Qt's offscreen platform, which doesn't support masks or popups with the keyboard focus.
// Images don't need them.
QtMessageHandler messageHandler = nullptr;
void leaveOutRemarks(QtMsgType type, const QMessageLogContext& context, const QString& message)
{
    if (!message.startsWith("This plugin does not support "))
        messageHandler(type, context, message);
}

bool complain(const QString& message)
{
    std::fprintf(stderr, "gallery: %s\n", qUtf8Printable(message));
    return false;
}

bool isBlank(const QImage& picture)
{
    const QRgb first = picture.pixel(0, 0);
    for (int y = 0; y < picture.height(); ++y) {
        const auto* line = reinterpret_cast<const QRgb*>(picture.constScanLine(y));
        if (std::any_of(line, line + picture.width(), [first](QRgb pixel) { return pixel != first; }))
            return false;
    }
    return true;
}

} // namespace

bool takePictures(GalleryWindow& window, const std::vector<int>& pages, const QString& folder)
{
    messageHandler = qInstallMessageHandler(leaveOutRemarks);
    AnimationSteps animations;
    window.show();
    bool complete = true;
    for (const QString& skin : skinNames()) {
        const QString skinFolder = folder + '/' + skin;
        if (!QDir().mkpath(skinFolder))
            return complain("can't create the folder " + skinFolder);
        if (!switchSkin(skin))
            return complain("can't switch to the skin " + skin);
        for (const int index : pages) {
            const Page& page = *allPages()[index];
            window.showPage(index);
            if (!window.fitPage())
                complete = complain("the page \"" + page.title + "\" is wider than the window");
            settle(window, animations);
            if (isBlank(window.pagePicture()))
                complete = complain("the page \"" + page.title + "\" is blank in " + skin);
            // A long page is saved as several images.
            int number = 1;
            do {
                const QString end = number == 1 ? QString(".png") : QString("-%1.png").arg(number);
                const QString file = skinFolder + '/' + page.name + end;
                if (!window.grab().save(file))
                    complete = complain("can't write " + file);
                ++number;
            } while (window.scrollOn());
        }
    }
    return complete;
}
