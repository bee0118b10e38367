#include "desktop/KLocalOcrMgr.h"
#include "desktop/KLocalOcrSDKMgr.h"
#include "desktop/KScannerLoader.h"
#include "desktop/KScreengrabMgr.h"
#include "support/Files.h"
#include "support/HostTest.h"
#include "support/Input.h"
#include "support/VirtualDisplay.h"

#include <QClipboard>
#include <QDialog>
#include <QDir>
#include <QPainter>
#include <QScreen>
#include <QSet>
#include <QTemporaryDir>
#include <QTimer>

namespace {

using PaperAndScreenTest = support::HostTest;

void write(QImage& image, const QRect& place, const QString& text)
{
    QPainter painter(&image);
    QFont font("Noto Sans");
    font.setPixelSize(32);
    painter.setFont(font);
    painter.drawText(place, Qt::AlignCenter | Qt::TextWordWrap, text);
}

QImage written(const QString& text, const QColor& ground = Qt::white)
{
    QImage image(600, 80, QImage::Format_ARGB32);
    image.fill(ground);
    write(image, image.rect(), text);
    return image;
}

// Stores the image on its side, as phones do, with a note on how to turn it.
void saveAsPhoto(const QImage& image, const QString& file)
{
    ASSERT_TRUE(image.transformed(QTransform().rotate(-90)).save(file, "JPG"));
    QByteArray photo = support::contentOf(file);
    photo.insert(2, QByteArray::fromHex("FFE1 0022 457869660000 49492A0008000000 0100 1201 0300 01000000"
                                        "06000000 00000000"));
    support::writeFile(file, photo);
}

} // namespace

TEST_F(PaperAndScreenTest, AScannersPageBecomesAPicture)
{
    // Enables the scanner library's test device.
    QTemporaryDir configuration;
    support::writeFile(configuration.filePath("dll.conf"), "test\n");
    qputenv("SANE_CONFIG_DIR", QFile::encodeName(configuration.path()));

    KScannerLoader loader;
    QStringList scanners, files;
    EXPECT_EQ(loader.getList(nullptr, nullptr, scanners), 1);
    ASSERT_EQ(loader.getList(application.getPluginMgr(), nullptr, scanners), 0);
    ASSERT_FALSE(scanners.isEmpty());
    EXPECT_EQ(loader.getImageSelected(application.getPluginMgr(), nullptr, scanners.last(), files), 0);
    EXPECT_EQ(loader.getImage(application.getPluginMgr(), nullptr, files), 0);
    ASSERT_EQ(files.size(), 2);
    // The device starts with 50 dpi, at which no text could be read.
    EXPECT_EQ(qRound(QImage(files[0]).dotsPerMeterX() * 0.0254), 300);
    EXPECT_EQ(loader.getImageSelected(application.getPluginMgr(), nullptr, "no such scanner", files), 1);
}

TEST_F(PaperAndScreenTest, TextsInPicturesAreRead)
{
    QImage image = written("Seven quiet lanterns");
    QImage nothing;
    EXPECT_EQ(KLocalOcrSDKMgr::instance().ocr(nothing), "");
    EXPECT_EQ(KLocalOcrSDKMgr::instance().ocr(image), "Seven quiet lanterns");
    QImage transparent = written("Seven quiet lanterns", Qt::transparent);
    EXPECT_EQ(KLocalOcrSDKMgr::instance().ocr(transparent), "Seven quiet lanterns");
    QImage digit = written("7");
    EXPECT_EQ(KLocalOcrSDKMgr::instance().ocr(digit), "7");
    QImage column(100, 240, QImage::Format_RGB32);
    column.fill(Qt::white);
    write(column, column.rect(), "1\n2\n3\n4\n5");
    EXPECT_EQ(KLocalOcrSDKMgr::instance().ocr(column), "1\n2\n3\n4\n5");
    // An image that is too large has no text.
    QGuiApplication::clipboard()->setImage(QImage(50000, 50000, QImage::Format_Mono));
    EXPECT_TRUE(KLocalOcrMgr::instance().trigger(QString()));
    const QString file = QDir::tempPath() + "/lanterns.jpg";
    saveAsPhoto(image, file);
    ASSERT_TRUE(KLocalOcrMgr::instance().trigger(file));
    EXPECT_TRUE(waitFor([] { return QGuiApplication::clipboard()->text() == "Seven quiet lanterns"; }));
}

TEST_F(PaperAndScreenTest, ColumnsAreReadOneAfterTheOther)
{
    QImage page(1000, 600, QImage::Format_RGB32);
    page.fill(Qt::white);
    write(page, {40, 20, 400, 560}, QString("Seven quiet lanterns burn at the gate. ").repeated(6));
    write(page, {560, 20, 400, 560}, QString("In winter the ice comes early. ").repeated(6));
    const QString text = KLocalOcrSDKMgr::instance().ocr(page);
    EXPECT_EQ(text.count("lanterns"), 6);
    EXPECT_EQ(text.count("winter"), 6);
    EXPECT_LT(text.lastIndexOf("lanterns"), text.indexOf("winter"));

    QImage events(900, 600, QImage::Format_RGB32);
    events.fill(Qt::white);
    write(events, {20, 20, 400, 560},
          "01.04.2024\n19:30\nConcert\n\n08.04.2024\n18:00\nReading\n\n15.04.2024\n09:00\nMarket");
    write(events, {480, 20, 400, 560},
          "02.05.2024\n20:00\nTheatre\n\n09.05.2024\n21:30\nDancing\n\n16.05.2024\n17:45\nCinema");
    EXPECT_EQ(KLocalOcrSDKMgr::instance().ocr(events).simplified(),
              "01.04.2024 19:30 Concert 08.04.2024 18:00 Reading 15.04.2024 09:00 Market "
              "02.05.2024 20:00 Theatre 09.05.2024 21:30 Dancing 16.05.2024 17:45 Cinema");
}

TEST_F(PaperAndScreenTest, EachRowOfATableWithoutLinesStaysWhole)
{
    QImage prices(700, 300, QImage::Format_RGB32);
    prices.fill(Qt::white);
    write(prices, {20, 20, 300, 260}, "Bread\nButter\nCoffee\nHoney\nTea");
    write(prices, {480, 20, 200, 260}, "2.50\n3.75\n8.20\n6.40\n4.95");
    EXPECT_EQ(KLocalOcrSDKMgr::instance().ocr(prices).simplified(),
              "Bread 2.50 Butter 3.75 Coffee 8.20 Honey 6.40 Tea 4.95");
}

TEST_F(PaperAndScreenTest, NothingIsPrintedForAnImageWithoutText)
{
    QImage blank = written("");
    testing::internal::CaptureStderr();
    EXPECT_EQ(KLocalOcrSDKMgr::instance().ocr(blank), "");
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
}

class ScreenGrabTest : support::VirtualDisplay, public support::HostTest
{};

TEST_F(ScreenGrabTest, APartOfTheScreenGoesToTheClipboard)
{
    EXPECT_TRUE(KScreengrabMgr::instance().queryAbility(0));
    // The window exactly covers the captured part, so any other part would differ in a corner.
    const QRect part(10, 10, 50, 30);
    QWidget square(nullptr, Qt::FramelessWindowHint);
    square.setPalette(Qt::red);
    square.setGeometry(part);
    square.show();
    const auto colorsAtCorners = [](const QImage& picture) {
        return QSet<QRgb>{picture.pixel(picture.rect().topLeft()), picture.pixel(picture.rect().topRight()),
                          picture.pixel(picture.rect().bottomLeft()),
                          picture.pixel(picture.rect().bottomRight())};
    };
    const QSet<QRgb> red{QColor(Qt::red).rgb()};
    ASSERT_TRUE(waitFor([&] {
        const QPixmap screen = QGuiApplication::primaryScreen()->grabWindow(0);
        return colorsAtCorners(screen.copy(part).toImage()) == red;
    }));
    const auto grab = [&](const std::function<void(QWidget*)>& use) {
        QTimer::singleShot(0, qApp, [=, &square] {
            const QWidgetList windows = QApplication::topLevelWidgets();
            use(windows.value(windows.first() == &square ? 1 : 0));
        });
        return KScreengrabMgr::instance().trigger(KscrnGrabHelper::DlgType_Plain, nullptr, {}, nullptr);
    };
    EXPECT_EQ(grab([](QWidget* window) { support::press(window, Qt::Key_Escape); }), 0);
    EXPECT_EQ(grab([=](QWidget* window) {
                  support::sendMouse(window, QEvent::MouseButtonPress, part.topLeft());
                  support::sendMouse(window, QEvent::MouseMove, part.bottomRight());
                  support::sendMouse(window, QEvent::MouseButtonRelease, part.bottomRight());
              }),
              1);
    const QImage taken = QGuiApplication::clipboard()->image();
    EXPECT_EQ(taken.size(), part.size());
    EXPECT_EQ(colorsAtCorners(taken), red);

    // In a modal dialog, the window belongs to the dialog, which would otherwise block it.
    auto* const dialog = new QDialog;
    dialog->setModal(true);
    dialog->show();
    EXPECT_EQ(grab([=](QWidget*) {
                  auto* const window = dialog->findChild<QDialog*>();
                  EXPECT_TRUE(window && window->isWindow());
                  delete dialog;
              }),
              0);
}
