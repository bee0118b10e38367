#include "plugins/apps/KAppContext.h"
#include "ui/controls/NuvoLabel.h"

#include <QLocale>
#include <QPlainTextEdit>
#include <QRegularExpression>
#include <QVBoxLayout>

namespace {

// A widget that adds up the numbers in a text, which are written as in the user's country.
class Sums : public QWidget
{
    Q_OBJECT

public:
    Sums(QWidget* parent, const QString& text)
        : QWidget(parent)
        , m_text(new QPlainTextEdit(text, this))
        , m_sum(new NuvoLabel(this))
    {
        m_text->setAccessibleName(tr("Numbers to add up"));
        m_text->setTabChangesFocus(true);
        auto* const layout = new QVBoxLayout(this);
        layout->addWidget(m_text);
        layout->addWidget(m_sum);
        connect(m_text, &QPlainTextEdit::textChanged, this, &Sums::add);
        add();
    }

private:
    void add()
    {
        double sum = 0;
        for (const QString& word :
             m_text->toPlainText().split(QRegularExpression("\\s+"), Qt::SkipEmptyParts))
            sum += QLocale().toDouble(word);
        m_sum->setText(tr("Sum: %1").arg(QLocale().toString(sum, 'g', 15)));
    }

    QPlainTextEdit* const m_text;
    NuvoLabel* const m_sum;
};

} // namespace

// Creates the app's widget. The context can contain the text that it shows first.
extern "C" Q_DECL_EXPORT QWidget* CreateAppWidget(QWidget* parent, const KAppContext& context)
{
    const auto price = [](double number) { return QLocale().toString(number, 'f', 2); };
    const QString sample = price(12.5) + " rent\n" + price(3) + " coffee\n" + price(4.5) + " cake";
    return new Sums(parent, context.args.value("text", sample).toString());
}

#include "SumsApp.moc"
