/*
 * These tests cover a label that adds line spacing, elision and theming to its text. Many of them
 * set a small theme, apply it to the label by class name and check which of theme, setter, font
 * and palette wins. Others render the label on white and measure the ink: how dark it is, where
 * lines begin and whether it reaches the edge. The remaining ones check how the label wraps text,
 * which files its markup may load, and what it tells the keyboard and screen readers.
 */
#include "ui/controls/NuvoLabel.h"
#include "support/Files.h"

#include "support/ThemedTest.h"

#include <QAccessible>
#include <QTemporaryDir>
#include <QTextDocument>
#include <QTextLayout>
#include <QUrl>

namespace {

class NuvoLabelTest : public support::ThemedTest
{
protected:
    // Returns an image of the widget with black text on white.
    static QImage grabbed(QWidget& widget)
    {
        // A widget that was never shown isn't polished yet, so its font and palette might not be
        // final.
        widget.ensurePolished();
        QImage image(widget.size(), QImage::Format_RGB32);
        image.fill(Qt::white);
        // DrawChildren alone leaves out the window background. The white fill stays, and what is
        // darker comes from the label.
        widget.render(&image, QPoint(), QRegion(), QWidget::DrawChildren);
        return image;
    }
    static int darkest(const QImage& image)
    {
        // Stays at 255 if the image is empty or has nothing but white, so 255 means that no ink
        // was found.
        int darkest = 255;
        for (int y = 0; y < image.height(); ++y)
            for (int x = 0; x < image.width(); ++x)
                darkest = qMin(darkest, qGray(image.pixel(x, y)));
        return darkest;
    }
    // Returns the first pixel row of each line of text.
    static QVector<int> linesOf(const QImage& image)
    {
        // A line starts at a row with ink that follows one without. Lines that touch count as one,
        // and a gap within the letters would count as a new line, which is why callers use text
        // made of "H".
        QVector<int> tops;
        bool inLine = false;
        for (int y = 0; y < image.height(); ++y) {
            bool hasInk = false;
            for (int x = 0; x < image.width(); ++x)
                hasInk |= qGray(image.pixel(x, y)) < 128;
            if (hasInk && !inLine)
                tops.append(y);
            inLine = hasInk;
        }
        return tops;
    }
    // Lets tests compare what a reader sees, as the markup of a shortened text may differ from the
    // one that was set.
    static QString visibleText(const QString& html)
    {
        QTextDocument document;
        document.setHtml(html);
        return document.toPlainText();
    }
};

TEST_F(NuvoLabelTest, ExplicitLineSpacingWinsOverFixedHeightOverTheme)
{
    setTheme("<style class='NuvoLabel'><hint name='line-spacing' value='3'/></style>");
    NuvoLabel label("Text");
    int changes = 0;
    QObject::connect(&label, &NuvoLabel::lineSpacingChanged, [&] { ++changes; });
    label.setPixelSize(20);
    label.applyThemeClass("NuvoLabel", true);
    EXPECT_EQ(label.lineSpacing(), 3);

    const int fontHeight = label.fontMetrics().height();
    // A fixed height sets the spacing to what the font leaves over: fontHeight + 10 - fontHeight =
    // 10. The theme's 3 doesn't come back when it is applied again.
    label.setFixedLineHeight(fontHeight + 10);
    label.applyThemeClass("NuvoLabel", true);
    EXPECT_EQ(label.lineSpacing(), 10);
    EXPECT_EQ(label.actualLineHeight(), fontHeight + 10);
    // The larger font takes more of the fixed height, so the spacing has to shrink for the line
    // height to stay.
    label.setPixelSize(24);
    EXPECT_EQ(label.actualLineHeight(), fontHeight + 10);
    // Zero is no valid height and leaves the former one in place.
    label.setFixedLineHeight(0);
    EXPECT_EQ(label.fixedLineHeight(), fontHeight + 10);

    changes = 0;
    label.setLineSpacing(6);
    // Setting the same value again must not emit the signal, and neither must the theme, which no
    // longer has a say. That leaves one change in all.
    label.setLineSpacing(6);
    label.applyThemeClass("NuvoLabel", true);
    EXPECT_EQ(label.lineSpacing(), 6);
    EXPECT_EQ(changes, 1);
    label.setLineSpacing(-5);
    EXPECT_EQ(label.lineSpacing(), 0);
}

TEST_F(NuvoLabelTest, LineSpacingDoesNotResizeLabelsWithASetSize)
{
    NuvoLabel given("Text");
    // A size set by hand has to survive a change of spacing, even if the text doesn't fit. The
    // label that was fitted to its text grows by the 3 pixels of its single line.
    given.resize(10, 10);
    NuvoLabel fitted("Text");
    fitted.adjustSize();
    const int height = fitted.height();
    setTheme("<style class='NuvoLabel'><hint name='line-spacing' value='3'/></style>");
    for (NuvoLabel* label : {&given, &fitted})
        label->applyThemeClass("NuvoLabel", true);
    EXPECT_EQ(given.size(), QSize(10, 10));
    EXPECT_EQ(fitted.height(), height + 3);
}

TEST_F(NuvoLabelTest, KeepsFontSettingsWhenFontOrThemeChanges)
{
    setTheme("<style class='NuvoLabel'><font name='text' pixelSize='15'/></style>");
    NuvoLabel label("Text");
    label.applyThemeClass("NuvoLabel", true);
    EXPECT_EQ(label.pixelSize(), 15);
    label.setBold(true);
    // A QFont has its size either in points or in pixels, and the other getter returns -1. So the
    // 12 points replace the theme's 15 pixels, also when the theme is applied again.
    label.setPointSize(12);
    EXPECT_EQ(label.pixelSize(), -1);
    label.applyThemeClass("NuvoLabel", true);
    QFont font = label.font();
    font.setItalic(true);
    // The label's own setBold(true) wins over the font passed in, while the italics, which no
    // setter has touched, are taken from it.
    font.setBold(false);
    label.setFont(font);
    EXPECT_TRUE(label.font().bold() && label.font().italic());
    EXPECT_EQ(label.font().pointSize(), 12);

    // A font without an effect must not hide the next one.
    label.setBold(true);
    label.setUnderline(false);
    // The qualified name calls the base class's function directly, as code does that knows only a
    // QWidget. The label has to notice this font as well.
    label.QWidget::setFont(QFont("DejaVu Sans", 20));
    label.setPixelSize(14);
    // A size of zero is ignored, so the 14 pixels stay and keep overriding the 20 points of the
    // font.
    label.setPixelSize(0);
    EXPECT_FALSE(label.font().italic());
    EXPECT_EQ(label.pixelSize(), 14);
    EXPECT_EQ(label.pointSize(), -1);
}

TEST_F(NuvoLabelTest, TextThatIsTooWideIsCutAtItsFarEnd)
{
    const QString full = "/home/person/letter.vorn";
    NuvoLabel label(full);
    label.setTextAutoElide(true);
    label.resize(label.sizeHint());
    EXPECT_FALSE(label.isTextElided());
    // Half of the preferred width can't hold the text. Aligned left, the label keeps the beginning
    // and drops the end.
    label.resize(label.width() / 2, label.height());
    EXPECT_TRUE(label.isTextElided());
    EXPECT_TRUE(label.displayingText().startsWith("/home"));
    // A smaller font makes the text fit at the same width, so elision has to be worked out anew
    // when the font changes.
    label.setPixelSize(4);
    EXPECT_FALSE(label.isTextElided());
    label.setPixelSize(20);
    // Aligned right, the far end is the left one, so the end of the path stays visible.
    label.setAlignment(Qt::AlignRight);
    EXPECT_TRUE(label.displayingText().endsWith(".vorn"));
    label.setText(full + "x");
    EXPECT_TRUE(label.displayingText().endsWith(".vornx"));
    EXPECT_EQ(label.text(), full + "x");
    // The hint is based on the full text. If it followed the shortened one, a layout could never
    // give the label its room back.
    EXPECT_GT(label.sizeHint().width(), label.width());
    EXPECT_LT(label.minimumSizeHint().width(), label.width()) << "layouts can make it narrow";
}

TEST_F(NuvoLabelTest, ElisionCutsWhatIsSeenAndKeepsTheMarkup)
{
    NuvoLabel label("<b>Bold</b> words &amp; <i>italic</i> words, and many more of them");
    label.setTextAutoElide(true);
    label.resize(label.sizeHint().width() / 2, label.sizeHint().height());
    const QString shown = label.displayingText();
    // The cut falls within the italic word. Counted in visible characters, "&amp;" is one, and a
    // cut by source characters would end elsewhere or split a tag.
    EXPECT_TRUE(visibleText(shown).startsWith("Bold words & ita")) << visibleText(shown).toStdString();
    EXPECT_TRUE(visibleText(shown).endsWith(QChar(0x2026)));
    EXPECT_TRUE(shown.contains("font-weight") && shown.contains("italic"));
    // The text ends before the label's edge.
    const QImage image = grabbed(label);
    EXPECT_EQ(darkest(image.copy(image.width() - 1, 0, 1, image.height())), 255);
    // There is ink within the last 20 columns, so the text isn't cut much earlier than needed.
    EXPECT_LT(darkest(image.copy(image.width() - 20, 0, 20, image.height())), 128);
}

TEST_F(NuvoLabelTest, LongTextFillsTheLinesThatHaveRoom)
{
    const QString sentence = "Words of quite different extraordinary lengths fill a line. ";
    for (const bool rich : {false, true}) {
        SCOPED_TRACE(rich);
        NuvoLabel label(rich ? "<p>" + sentence.repeated(5) + "</p>" : sentence.repeated(5));
        label.setWordWrap(true);
        label.setLineSpacing(4);
        label.setTextAutoElide(true);
        label.setMultiLinesTextAutoElide(true);
        // Leaves room for exactly two lines, so the ellipsis has to come at the end of the second
        // and not of the first.
        label.resize(200, 2 * label.actualLineHeight());
        EXPECT_TRUE(label.isTextElided());
        const QString shown = visibleText(label.displayingText());
        EXPECT_TRUE(shown.endsWith(QChar(0x2026))) << shown.toStdString();
        EXPECT_EQ(label.lineCount(), 2);
        // One more line has to show more text, and the height for the whole text has to end the
        // elision.
        label.resize(200, 3 * label.actualLineHeight());
        EXPECT_GT(visibleText(label.displayingText()).size(), shown.size());
        label.resize(label.width(), label.heightForWidth(label.width()));
        EXPECT_FALSE(label.isTextElided());
    }
}

TEST_F(NuvoLabelTest, PicturesInTextsAreOrdinaryFilesOrNone)
{
    QTemporaryDir folder;
    // The characters %, ? and # have a meaning in URLs. The name has to work both as a plain path
    // and as an escaped file URL.
    const QString path = folder.filePath("100% red? #1.png");
    QImage red(40, 30, QImage::Format_RGB32);
    red.fill(Qt::red);
    ASSERT_TRUE(red.save(path));
    const QString data = "data:image/png;base64," + support::contentOf(path).toBase64();
    constexpr int sizeOfPhoto = 20 * 1024 * 1024;
    // Enlarges the file only after its content went into the data URL, which would otherwise be
    // just as large. The image can still be read, as its own data comes first.
    ASSERT_TRUE(QFile::resize(path, sizeOfPhoto));
    const auto widthWith = [](const QString& address) {
        NuvoLabel label("<b>Name</b><img src='" + address + "'>");
        label.grab();
        return label.sizeHint().width();
    };
    // A device isn't an ordinary file, so this is the width of a label without a picture. The
    // other refused addresses have to give the same.
    const int without = widthWith("/dev/zero");
    EXPECT_EQ(widthWith("/proc/kmsg"), without);
    EXPECT_EQ(widthWith("https://example.org/a.png"), without);
    // These images refer to a file that never ends, so it must not be read.
    for (const char* const content :
         {"<?xml-stylesheet type=\"text/css\" href=\"/dev/zero\"?><svg xmlns='http://www.w3.org/2000/svg' "
          "width='39' height='9'/>",
          "<svg xmlns='http://www.w3.org/2000/svg' xmlns:x='http://www.w3.org/1999/xlink' width='39' "
          "height='9'><image width='9' height='9' x:href='/dev/zero'/></svg>"})
        EXPECT_EQ(widthWith("data:image/svg+xml;base64," + QByteArray(content).toBase64()), without);
    for (const QString& address : {path, QUrl::fromLocalFile(path).toString(), data})
        EXPECT_EQ(widthWith(address), without + 39) << address.left(40).toStdString();
}

TEST_F(NuvoLabelTest, WordsLongerThanTheLineBreak)
{
    // Gives 150 letters without a place to break, as the hyphens are removed.
    const QString name = QString("Quarterly-report").repeated(10).remove('-') + ".docx";
    NuvoLabel label("Replace " + name + "?");
    label.setWordWrap(true);
    label.resize(200, 300);
    const int lines = label.lineCount();
    // The name alone needs at least its width divided by 200 lines, rounded down.
    EXPECT_GE(lines, label.fontMetrics().horizontalAdvance(name) / 200);
    const QImage shown = label.grab().toImage();
    // Only the last letters change. If the images were equal, the end of the text would lie
    // outside the label.
    label.setText(label.text().replace(".docx", ".doc"));
    EXPECT_NE(label.grab().toImage(), shown) << "the end shows";
    // Selectable text may break at slightly different places, so one line more or less is allowed.
    label.setTextInteractionFlags(Qt::TextSelectableByMouse);
    EXPECT_NEAR(label.lineCount(), lines, 1);
}

TEST_F(NuvoLabelTest, ALineWhoseLastLetterLeansOverTheEdgeCountsAsTwo)
{
    QFont italic;
    italic.setPixelSize(14);
    italic.setItalic(true);
    for (const char* text : {"Two words", "日本語のテキスト", "ผู้ใช้ภาษาไทย", "العربية نص"}) {
        NuvoLabel label(text);
        label.setFont(italic);
        label.setWordWrap(true);
        const int length = label.fontMetrics().horizontalAdvance(label.text());
        // The advance leaves out what a slanted last letter paints beyond it. In the few pixels
        // above it the text may or may not fit on one line, so each width is compared with a
        // layout made by Qt itself.
        for (int width = length; width < length + 8; ++width) {
            QTextLayout painted(label.text(), label.font());
            painted.beginLayout();
            // Lines can only be created between beginLayout() and endLayout(). An invalid line
            // means that the whole text is placed.
            for (QTextLine line = painted.createLine(); line.isValid(); line = painted.createLine())
                line.setLineWidth(width);
            painted.endLayout();
            EXPECT_EQ(label.linesForWidth(width), painted.lineCount()) << text << ' ' << width - length;
        }
    }
}

TEST_F(NuvoLabelTest, LinesLieAsFarApartAsMeasured)
{
    const struct
    {
        const char* text;
        bool wrap;
    } cases[] = {{"HHHH\nHHHH\nHHHH", false},
                 {"HHHH HHHH HHHH", true},
                 {"<p style='margin:0'>HHHH HHHH HHHH</p>", true}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.text);
        NuvoLabel label(c.text);
        label.setWordWrap(c.wrap);
        label.setContentsMargins(3, 5, 3, 5);
        label.setMargin(2);
        label.setLineSpacing(8);
        // Six letters fit, but two words of four don't, so each word gets its own line. The 10
        // pixels are the margins at both sides: 2 * (3 + 2).
        label.setFixedWidth(label.fontMetrics().horizontalAdvance("HHHHHH") + 10);
        label.resize(label.width(), label.heightForWidth(label.width()));
        const QVector<int> lines = linesOf(grabbed(label));
        ASSERT_EQ(lines.size(), 3);
        EXPECT_EQ(lines[1] - lines[0], label.actualLineHeight());
        EXPECT_EQ(lines[2] - lines[1], label.actualLineHeight());
        // The 14 pixels are the margins above and below: 2 * (5 + 2).
        EXPECT_GE(label.height(), 3 * label.actualLineHeight() + 14);
    }
}

TEST_F(NuvoLabelTest, TextRunsAsItsLanguageDoesNotAsTheWindow)
{
    for (const char* text :
         {"Words, and more of them.", "\u05e9\u05dc\u05d5\u05dd \u05e2\u05d5\u05dc\u05dd."}) {
        NuvoLabel label(text);
        label.setWordWrap(true);
        label.setLineSpacing(4);
        label.resize(100, 80);
        const QImage leftToRight = label.grab().toImage();
        QApplication::setLayoutDirection(Qt::RightToLeft);
        EXPECT_EQ(label.grab().toImage(), leftToRight) << text;
        // Resets the direction, so the next label is also first painted from left to right.
        QApplication::setLayoutDirection(Qt::LeftToRight);
    }
}

TEST_F(NuvoLabelTest, ColoursComeFromTheThemeUntilAPaletteIsSet)
{
    setTheme("<style class='NuvoLabel'><color name='text' value='#000000'/>"
             "<color name='faint' value='#808080'/></style>");
    NuvoLabel label("HHHH");
    label.resize(label.sizeHint());
    EXPECT_EQ(darkest(grabbed(label)), 0);
    label.setCustomTextPropName("faint");
    // The second call doesn't undo the first: the text stays at #808080, which is 128 in grey.
    label.setCustomTextPropName(QString());
    EXPECT_EQ(darkest(grabbed(label)), 128);
    QPalette white;
    white.setColor(QPalette::WindowText, Qt::white);
    label.setPalette(white);
    // White text on white leaves no ink, so the palette has won over the theme.
    EXPECT_EQ(darkest(grabbed(label)), 255);
}

TEST_F(NuvoLabelTest, OpacityCountsOnceHoweverOftenTheLabelPaints)
{
    for (const char* styles : {"<style class='NuvoLabel'><color name='text' value='#000000'/></style>", ""}) {
        setTheme(styles);
        NuvoLabel label("HHHH");
        label.resize(label.sizeHint());
        label.setTextOpacity(0.5);
        const int once = darkest(grabbed(label));
        // Black at half opacity on white gives about 128. If painting changed the stored colour,
        // the second image would be lighter than the first.
        EXPECT_NEAR(once, 128, 2);
        EXPECT_EQ(darkest(grabbed(label)), once);
        // Values above 1 count as fully opaque.
        label.setTextOpacity(7);
        EXPECT_EQ(darkest(grabbed(label)), 0);
    }
}

TEST_F(NuvoLabelTest, SelectedTextShowsWhereTheTextIsCut)
{
    NuvoLabel label("Text that can be selected");
    label.setTextInteractionFlags(Qt::TextSelectableByMouse);
    label.setTextAutoElide(true);
    label.resize(label.sizeHint().width() / 2, label.sizeHint().height());
    const QImage plain = grabbed(label);
    label.setSelection(0, 4);
    EXPECT_EQ(label.selectedText(), "Text");
    EXPECT_NE(grabbed(label), plain);
    // The pixel lies in the corner above the first letter, where the selection shows its
    // background and no ink.
    EXPECT_EQ(grabbed(label).pixelColor(1, 1), label.palette().color(QPalette::Highlight));
}

TEST_F(NuvoLabelTest, TabLeadsToTheLinkAtOnce)
{
    NuvoLabel label("Sent. <a href='mail'>Where is it?</a>");
    label.setTextInteractionFlags(Qt::LinksAccessibleByKeyboard);
    for (const Qt::FocusReason reason : {Qt::TabFocusReason, Qt::BacktabFocusReason}) {
        // Sends the events directly, so no active window is needed. The link has to be selected on
        // entering from either side and released on leaving.
        QFocusEvent in(QEvent::FocusIn, reason);
        QApplication::sendEvent(&label, &in);
        EXPECT_EQ(label.selectedText(), "Where is it?");
        QFocusEvent out(QEvent::FocusOut, reason);
        QApplication::sendEvent(&label, &out);
        EXPECT_EQ(label.selectedText(), "");
    }
}

TEST_F(NuvoLabelTest, TabStaysOnATextWithoutALink)
{
    QWidget window;
    NuvoLabel version("Version 6", &window), copyright("All rights reserved", &window);
    // These flags make links accessible by keyboard. Neither text has one, and the first label
    // must not pass the focus on because of that.
    for (NuvoLabel* const label : {&version, &copyright})
        label->setTextInteractionFlags(Qt::TextBrowserInteraction);
    window.show();
    QApplication::setActiveWindow(&window);
    version.setFocus(Qt::TabFocusReason);
    EXPECT_TRUE(version.hasFocus());
}

TEST_F(NuvoLabelTest, ScreenReadersHearTheWholeText)
{
    NuvoLabel label("A long name");
    label.setTextAutoElide(true);
    label.resize(20, 20);
    // The interface is fetched once and used after each change of text, so it has to ask the label
    // anew every time.
    QAccessibleInterface* accessible = QAccessible::queryAccessibleInterface(&label);
    ASSERT_TRUE(accessible);
    EXPECT_EQ(accessible->role(), QAccessible::StaticText);
    EXPECT_EQ(accessible->text(QAccessible::Name), "A long name");
    // The style sheet is a file that never ends, so it must not be read.
    label.setText("<head><link rel='stylesheet' type='text/css' href='/dev/zero'></head>A <b>name</b>");
    EXPECT_EQ(accessible->text(QAccessible::Name), "A name");
    QWidget field;
    label.setText("&Name");
    // With a buddy the ampersand marks a shortcut and isn't part of the name.
    label.setBuddy(&field);
    EXPECT_EQ(accessible->text(QAccessible::Name), "Name");
    EXPECT_EQ(accessible->relations(QAccessible::Labelled).value(0).first->object(), &field);
}

} // namespace
