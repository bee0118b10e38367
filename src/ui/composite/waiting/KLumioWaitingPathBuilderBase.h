#pragma once

#include "ui/composite/waiting/KLumioWaitingPathBase.h"

#include <memory>

namespace pugi {
class xml_node;
}

// An element of a skeleton file: a row, a table, a column or a separator. It draws itself below top, and
// moves top to its own end. Owned by the element or entry that contains it, which sets its available space
// before each layout.
class KLumioWaitingPathBuilderBase : public QObject
{
    Q_OBJECT
    Q_PROPERTY(double xRadius MEMBER m_xRadius WRITE setXRadius)
    Q_PROPERTY(double yRadius MEMBER m_yRadius WRITE setYRadius)
    Q_PROPERTY(uint columnSpacing READ columnSpacing WRITE setColumnSpacing)
    Q_PROPERTY(uint rowSpacing READ rowSpacing WRITE setRowSpacing)

public:
    explicit KLumioWaitingPathBuilderBase(QObject* parent);
    ~KLumioWaitingPathBuilderBase() override;

    // Returns the builder for an element, or null if the tag is unknown.
    static std::unique_ptr<KLumioWaitingPathBuilderBase> create(const QString& tag, QObject* parent);

    virtual QPainterPath buildPath(int& top) = 0;
    // Reads the element. Returns false if it is invalid.
    virtual bool parseBuilder(const pugi::xml_node& element);
    // Returns the height of all elements inside this one. For a row, returns its own height.
    virtual int getSubBuilderHeight() const;

    void setRowWidth(int width) { m_params["rowWidth"] = width; }
    void setColumnHeight(int height) { m_params["columnHeight"] = height; }

    void setXRadius(double radius);
    void setYRadius(double radius);
    uint columnSpacing() const { return uint(m_columnSpacing); }
    void setColumnSpacing(uint spacing);
    uint rowSpacing() const { return uint(m_rowSpacing); }
    void setRowSpacing(uint spacing);

protected:
    virtual bool isSubBuilderMatchRule(const KLumioWaitingPathBuilderBase* builder) const;

    int rowHeight() const;
    KLumioWaitingSkeletonParam skeletonParam() const;

    double m_xRadius;
    double m_yRadius;
    int m_columnSpacing;
    int m_rowSpacing;
    bool m_hasWidthList = false;
    QList<int> m_widths;
    QMap<QString, int> m_params;
    QList<KLumioWaitingPathBuilderBase*> m_subBuilders;

private:
    void parseAttributes(const pugi::xml_node& element);
    void parseColumnWidthList(const QString& text);
    bool checkParams() const;
};
