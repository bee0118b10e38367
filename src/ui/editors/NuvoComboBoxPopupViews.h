#pragma once

#include <QPointer>
#include <QWidget>

class NuvoComboBox;
class NuvoLabel;
class NuvoProgressRing;
class QBoxLayout;

// The contents of a combo box's popup while there are no items: a text, which may be empty.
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

// The contents of a combo box's popup while its items are loading: a text and a turning ring.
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
