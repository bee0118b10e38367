/*
 * Shows a bar chart of six monthly numbers in a dialog. CreateRunner makes a Chart, whose
 * constructor puts a Bars widget into the dialog and opens it at once; a later invoke brings the
 * same dialog to the front again. Bars keeps no data of its own and computes its layout from the
 * constants at each painting.
 */
#include "plugins/instance/IRunner.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/windows/NuvoContentDlg.h"

#include <QLocale>
#include <QPainter>

namespace {

constexpr int Visitors[] = {320, 410, 280, 530, 610, 470};
// The value whose bar gets the full height. It must not be less than the largest of the numbers
// above, or that bar rises out of the widget.
constexpr int Most = 610;

class Bars : public QWidget
{
public:
    Bars()
    {
        setFixedSize(scaled(320), scaled(160));
        setAccessibleName("Visitors from January to June");
    }

protected:
    void paintEvent(QPaintEvent*) override
    {
        const auto color = [](const char* name) {
            return KDrawHelper::getColorFromTheme("CommonThemePalette", name, Qt::gray);
        };
        QPainter painter(this);
        const int months = int(std::size(Visitors));
        const int text = fontMetrics().height() + scaled(4);
        const int ground = height() - text;
        for (int month = 0; month < months; ++month) {
            const QRect place(month * width() / months, 0, width() / months, height());
            // Keeps one text height free above the highest bar for its number. The multiplication
            // comes first, since the integer division 320 / 610 alone would give 0; with 122
            // pixels available, 320 gives 64.
            const int size = (ground - text) * Visitors[month] / Most;
            const QRect bar(place.x() + scaled(8), ground - size, place.width() - scaled(16), size);
            painter.fillRect(bar, color("accent-mark"));
            painter.setPen(color("text"));
            painter.drawText(place.x(), bar.y() - text, place.width(), text, Qt::AlignCenter,
                             QString::number(Visitors[month]));
            painter.setPen(color("text-soft"));
            painter.drawText(place.x(), ground, place.width(), text, Qt::AlignHCenter | Qt::AlignBottom,
                             QLocale().standaloneMonthName(month + 1, QLocale::ShortFormat));
        }
        painter.fillRect(0, ground, width(), 1, color("border"));
    }
};

class Chart final : public IRunner
{
public:
    Chart()
    {
        m_dialog.setTitle("Visitors");
        m_dialog.setContentVisible(false);
        m_dialog.setCustomContentWidget(new Bars, -1, Qt::AlignHCenter);
        m_dialog.setOnlyButton(NuvoContentDlg::LeftButton);
        invoke({});
    }
    void invoke(const QVariantMap&) override
    {
        m_dialog.show();
        m_dialog.raise();
        m_dialog.activateWindow();
    }

private:
    NuvoContentDlg m_dialog{nullptr, NuvoContentDlg::NoIcon};
};

} // namespace

extern "C" Q_DECL_EXPORT IRunner* CreateRunner(KPlugin*)
{
    return new Chart;
}
