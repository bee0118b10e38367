#pragma once

#include "ui/composite/navigation/NuvoButtonGroupItem.h"

// A row of a navigation with an icon, a text, a tip text and an icon at the end.
class CORVANE_EXPORT NuvoSimpleNavigationItem : public NuvoButtonGroupItem
{
    Q_OBJECT

public:
    explicit NuvoSimpleNavigationItem(QWidget* parent = nullptr);
    ~NuvoSimpleNavigationItem() override;

    QString text() const override;
    void setText(const QString& text) override;
    QString tipText() const;
    void setTipText(const QString& text);
    QIcon prefixIcon() const;
    void setPrefixIcon(const QIcon& icon);
    QIcon suffixIcon() const;
    void setSuffixIcon(const QIcon& icon);

    QSize sizeHint() const override;

protected:
    void draw(const KStyleOptionLiteButton* option, QPainter* painter) const override;
    void changeEvent(QEvent* event) override;

private:
    void showState();

    class Private;
    const std::unique_ptr<Private> d;
};

// A low row without an indentation, for a navigation inside a container.
class CORVANE_EXPORT NuvoContainerNavigationItem : public NuvoSimpleNavigationItem
{
    Q_OBJECT

public:
    explicit NuvoContainerNavigationItem(QWidget* parent = nullptr);

    QSize sizeHint() const override;

protected:
    void updateContentsMargins() override;
};

// A higher, indented row, for the main navigation of a window.
class CORVANE_EXPORT NuvoGlobalNavigationItem : public NuvoSimpleNavigationItem
{
    Q_OBJECT

public:
    explicit NuvoGlobalNavigationItem(QWidget* parent = nullptr);

    QSize sizeHint() const override;

protected:
    void updateContentsMargins() override;
};
