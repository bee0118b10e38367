#pragma once

#include <QPointer>
#include <QWidget>

class NuvoComboBox;
class NuvoLabel;
class NuvoProgressRing;
class QBoxLayout;

// What the popup of a combo box shows while there are no items: a text, if there is one.
class NuvoComboBoxPopupEmptyView : public QWidget
{
public:
    NuvoComboBoxPopupEmptyView(NuvoComboBox* comboBox, QWidget* popup);

    QString text() const;
    void setText(const QString& text);
    QSize sizeHint() const override;

protected:
    virtual void ensureLayout();
    virtual int labelIndex() const;

    QBoxLayout* m_layout = nullptr;

private:
    void ensurePlaceholderLabel();

    const QPointer<NuvoComboBox> m_comboBox;
    NuvoLabel* m_label = nullptr;
};

// The same while the items are on their way, with a ring that turns.
class NuvoComboBoxPopupLoadingView : public NuvoComboBoxPopupEmptyView
{
public:
    using NuvoComboBoxPopupEmptyView::NuvoComboBoxPopupEmptyView;

    QSize sizeHint() const override;

protected:
    void ensureLayout() override;
    int labelIndex() const override;
    void showEvent(QShowEvent* event) override;

private:
    NuvoProgressRing* m_ring = nullptr;
};
