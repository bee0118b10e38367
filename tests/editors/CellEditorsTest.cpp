#include "support/GuiTest.h"
#include "support/Input.h"
#include "ui/editors/NuvoComboBox.h"
#include "ui/editors/NuvoDoubleSpinBox.h"
#include "ui/editors/NuvoIntegerSpinBox.h"
#include "ui/editors/NuvoLineEditor.h"
#include "ui/editors/NuvoPlainTextEditor.h"
#include "ui/editors/NuvoRichTextEditor.h"

#include <QDataWidgetMapper>
#include <QDialog>
#include <QPushButton>
#include <QStandardItemModel>
#include <QStyledItemDelegate>
#include <QTableWidget>
#include <QVBoxLayout>

// Tests fields that a table opens in its cells, or that are bound to the data of a model.

namespace {

// A delegate that only creates the fields, as most programs' delegates do.
class Fields : public QStyledItemDelegate
{
    QWidget* createEditor(QWidget* parent, const QStyleOptionViewItem&,
                          const QModelIndex& cell) const override
    {
        if (cell.column() == 0)
            return new NuvoLineEditor(parent);
        if (cell.column() == 1)
            return new NuvoIntegerSpinBox(parent);
        return new NuvoDoubleSpinBox(parent);
    }
};

using CellEditorsTest = support::GuiTest;

TEST_F(CellEditorsTest, ShowStoreAndLeaveLikeQtsOwnFields)
{
    const QVariantList stored = {"12", 12, 12.5};
    const QVariantList typed = {"78", 78, 78.0};
    for (int column = 0; column < stored.size(); ++column) {
        Fields fields;
        QDialog dialog;
        QVBoxLayout layout(&dialog);
        QTableWidget table(1, stored.size());
        table.setItemDelegate(&fields);
        auto* const cell = new QTableWidgetItem;
        cell->setData(Qt::EditRole, stored.at(column));
        table.setItem(0, column, cell);
        QPushButton accept("OK");
        layout.addWidget(&table);
        layout.addWidget(&accept);
        QObject::connect(&accept, &QPushButton::clicked, &dialog, &QDialog::accept);
        dialog.show();
        QApplication::setActiveWindow(&dialog);
        const auto open = [&] {
            table.setFocus();
            table.editItem(cell);
        };
        open();
        accept.setFocus();
        EXPECT_EQ(cell->data(Qt::EditRole), stored.at(column)) << "the field was only looked at";
        open();
        support::type(QApplication::focusWidget(), "78");
        accept.setFocus();
        EXPECT_EQ(cell->data(Qt::EditRole), typed.at(column));
        cell->setData(Qt::EditRole, stored.at(column));
        open();
        support::type(QApplication::focusWidget(), "78");
        support::press(QApplication::focusWidget(), Qt::Key_Return);
        QApplication::processEvents();
        EXPECT_EQ(cell->data(Qt::EditRole), typed.at(column));
        EXPECT_TRUE(dialog.isVisible()) << "Return was only for the field";
        EXPECT_TRUE(table.hasFocus());
    }
}

TEST_F(CellEditorsTest, ADataMapperFillsAndStoresEveryField)
{
    QWidget window;
    QVBoxLayout column(&window);
    NuvoLineEditor line;
    NuvoPlainTextEditor plain;
    NuvoRichTextEditor rich;
    NuvoRichTextEditor formatted;
    NuvoIntegerSpinBox number;
    number.setMaximum(999);
    NuvoComboBox choice;
    for (int row = 0; row < 20; ++row)
        choice.addItem(QString::number(row));
    QLineEdit last;
    const QVector<QWidget*> fields = {&line, &plain, &rich, &formatted, &number, &choice, &last};
    QStandardItemModel model(1, fields.size());
    QDataWidgetMapper mapper;
    mapper.setModel(&model);
    for (int i = 0; i < fields.size(); ++i) {
        column.addWidget(fields.at(i));
        model.setData(model.index(0, i), "12");
        if (fields.at(i) == &rich)
            mapper.addMapping(&rich, i, "plainText");
        else if (fields.at(i) == &choice)
            mapper.addMapping(&choice, i, "currentIndex");
        else
            mapper.addMapping(fields.at(i), i);
    }
    mapper.toFirst();
    window.show();
    QApplication::setActiveWindow(&window);
    for (int i = 0; i < fields.size() - 1; ++i) {
        const auto stored = [&] { return model.index(0, i).data(Qt::EditRole).toString(); };
        const std::string kind = fields.at(i)->metaObject()->className();
        fields.at(i)->setFocus();
        last.setFocus();
        EXPECT_TRUE(stored().contains("12")) << kind << " was only looked at";
        fields.at(i)->setFocus();
        support::type(QApplication::focusWidget(), "3");
        last.setFocus();
        EXPECT_TRUE(stored().contains("3")) << kind;
    }
}

} // namespace
