#pragma once

#include "ui/popups/KArrowWidget.h"

class QLabel;

// A bubble with the customer service's contact data: a code to scan and a telephone number, if the product
// has them.
class CORVANE_EXPORT KAfterSalesArrowWidget : public KArrowWidget
{
    Q_OBJECT

public:
    explicit KAfterSalesArrowWidget(QWidget* parent = nullptr);
    ~KAfterSalesArrowWidget() override;

    // Returns whether the product has neither code nor telephone number.
    bool isEmpty() const;
    void setTitlePalette(const QPalette& palette);
    void setContentPalette(const QPalette& palette);

protected:
    void showEvent(QShowEvent* event) override;

private:
    QLabel* m_title = nullptr;
    QLabel* m_contact = nullptr;
    bool m_isEmpty = true;
};
