#pragma once

#include "ui/composite/waiting/KLumioWaitingPathBuilderBase.h"

// A row of cells with a given width.
class KLumioFixedRowBuilder : public KLumioWaitingPathBuilderBase
{
    Q_OBJECT

public:
    using KLumioWaitingPathBuilderBase::KLumioWaitingPathBuilderBase;

    QPainterPath buildPath(int& top) override;
    int getSubBuilderHeight() const override { return rowHeight(); }
};

// A row of cells that share the row's width.
class KLumioAdaptiveRowBuilder : public KLumioWaitingPathBuilderBase
{
    Q_OBJECT

public:
    using KLumioWaitingPathBuilderBase::KLumioWaitingPathBuilderBase;

    QPainterPath buildPath(int& top) override;
    int getSubBuilderHeight() const override { return rowHeight(); }
};

// Repeats its contents a given number of times, or until the available space is full.
class KLumioAdaptiveTableBuilder : public KLumioWaitingPathBuilderBase
{
    Q_OBJECT
    Q_PROPERTY(int rows MEMBER m_rows)

public:
    using KLumioWaitingPathBuilderBase::KLumioWaitingPathBuilderBase;

    QPainterPath buildPath(int& top) override;

protected:
    bool isSubBuilderMatchRule(const KLumioWaitingPathBuilderBase* builder) const override;

private:
    int m_rows = 0;
};

// A column. The next elements are drawn beside it, because it doesn't move top.
class KLumioColumnBuilder : public KLumioWaitingPathBuilderBase
{
    Q_OBJECT
    Q_PROPERTY(int offsetX MEMBER m_offsetX WRITE setOffsetX)
    Q_PROPERTY(int offsetY MEMBER m_offsetY WRITE setOffsetY)

public:
    using KLumioWaitingPathBuilderBase::KLumioWaitingPathBuilderBase;

    QPainterPath buildPath(int& top) override;
    void setOffsetX(int offset);
    void setOffsetY(int offset);

protected:
    bool isSubBuilderMatchRule(const KLumioWaitingPathBuilderBase* builder) const override;

private:
    int m_offsetX = 0;
    int m_offsetY = 0;
};

// A single bar, which by default extends to the end of its row or column.
class KLumioSeparatorBuilder : public KLumioWaitingPathBuilderBase
{
    Q_OBJECT
    Q_PROPERTY(int posX MEMBER m_posX WRITE setPosX)
    Q_PROPERTY(int posY MEMBER m_posY WRITE setPosY)
    Q_PROPERTY(int separatorWidth MEMBER m_width WRITE setSeparatorWidth)
    Q_PROPERTY(int separatorHeight MEMBER m_height WRITE setSeparatorHeight)
    Q_PROPERTY(bool autofill MEMBER m_autofill)
    Q_PROPERTY(QString orientation MEMBER m_orientation)

public:
    using KLumioWaitingPathBuilderBase::KLumioWaitingPathBuilderBase;

    QPainterPath buildPath(int& top) override;
    void setPosX(int x);
    void setPosY(int y);
    void setSeparatorWidth(int width);
    void setSeparatorHeight(int height);

private:
    int m_posX = 0;
    int m_posY = 0;
    int m_width = 1;
    int m_height = 0;
    bool m_autofill = true;
    QString m_orientation = QStringLiteral("vertical");
};
