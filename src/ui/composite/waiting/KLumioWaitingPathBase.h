#pragma once

#include "platform/Export.h"

#include <QList>
#include <QMap>
#include <QObject>
#include <QPainterPath>

// The sizes of a skeleton's row or table, in screen pixels.
struct KLumioWaitingSkeletonParam
{
    double xRadius = 0;
    double yRadius = 0;
    int columnSpacing = 0;
    int rowSpacing = 0;
    // The possible keys are "columnPerRow", "columnWidth", "rowWidth", "rowHeight", "columnHeight", "rowCnt"
    // and "alignment". The value of "alignment" is an Alignment.
    QMap<QString, int> params;

    enum Alignment { AlignLeft = 1, AlignHCenter = 4 };
};

// Information that a loading page needs about its skeleton, in addition to the outline.
struct KLumioPluginLoadTitleInfo
{
    int progressTop = 0;
};

// The base of skeletons that modules implement in code, with functions for rows and tables of rounded bars.
// Each function draws below top and moves top to the end of what it has drawn. If a parameter is missing or
// invalid, it draws nothing. Rows have at most 1,000 cells, tables at most 1,000 rows. Register derived
// classes with KLumioWaitingFactory.
class CORVANE_EXPORT KLumioWaitingPathBase : public QObject
{
    Q_OBJECT

public:
    static constexpr int MaximumCount = 1000;

    explicit KLumioWaitingPathBase(const QString& id);
    ~KLumioWaitingPathBase() override;

    QString id() const { return m_id; }
    virtual QPainterPath getWaitingPath(const QRect& rect) = 0;
    virtual KLumioPluginLoadTitleInfo getLumioPluginLoadTitleInfo() const;

    // Returns a row of cells with the width "columnWidth".
    static QPainterPath createFixedRow(const KLumioWaitingSkeletonParam& param, int& top);
    static QPainterPath createFixedRow(const QList<int>& widths, const KLumioWaitingSkeletonParam& param,
                                       int& top);
    // Returns a row of cells that fill "rowWidth". If "columnPerRow" is -1, the number of cells depends on
    // "columnWidth".
    static QPainterPath createAdaptiveRow(const KLumioWaitingSkeletonParam& param, int& top);
    // Returns a row of cells with the given widths. The gaps between them share the rest of "rowWidth".
    static QPainterPath createAdaptiveRow(const QList<int>& widths, const KLumioWaitingSkeletonParam& param,
                                          int& top);
    // Returns "rowCnt" adaptive rows, or enough rows to fill "columnHeight". The last row may extend beyond
    // this height.
    static QPainterPath createTable(const KLumioWaitingSkeletonParam& param, int& top);
    static QPainterPath createAdaptiveTable(const KLumioWaitingSkeletonParam& param, int& top);
    // Returns a row with the given widths, such as a heading, and a table below it. Repeats them until the
    // "columnHeight" of `odd` is filled.
    static QPainterPath createOddEvenRow(const QList<int>& widths, const KLumioWaitingSkeletonParam& odd,
                                         const KLumioWaitingSkeletonParam& even, int& top);
    static QPainterPath createAdaptiveOddEvenTable(const QList<int>& widths,
                                                   const KLumioWaitingSkeletonParam& odd,
                                                   const KLumioWaitingSkeletonParam& even, int& top);

private:
    static bool isParamValid(const QMap<QString, int>& params, const QStringList& required);

    const QString m_id;
};
