#pragma once

#include "platform/Export.h"

#include <QList>
#include <QMap>
#include <QObject>
#include <QPainterPath>

// The measures of one skeleton row or table, in pixels of the screen.
struct KLumioWaitingSkeletonParam
{
    double xRadius = 0;
    double yRadius = 0;
    int columnSpacing = 0;
    int rowSpacing = 0;
    // "columnPerRow", "columnWidth", "rowWidth", "rowHeight", "columnHeight", "rowCnt", and "alignment" with
    // one of the values below.
    QMap<QString, int> params;

    enum Alignment { AlignLeft = 1, AlignHCenter = 4 };
};

// What a host's loading page asks of a skeleton beside its outline.
struct KLumioPluginLoadTitleInfo
{
    int progressTop = 0;
};

// The outlines that skeletons are made of: rows and tables of rounded bars. Each function draws below "top"
// and moves it down by what it drew; with a parameter that is missing or makes no sense it draws nothing.
// Rows have at most 1,000 cells and tables as many rows. Modules that describe skeletons in code derive from
// this class and make them known to KLumioWaitingFactory.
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

    // Cells of "columnWidth".
    static QPainterPath createFixedRow(const KLumioWaitingSkeletonParam& param, int& top);
    static QPainterPath createFixedRow(const QList<int>& widths, const KLumioWaitingSkeletonParam& param,
                                       int& top);
    // Cells that share "rowWidth"; with "columnPerRow" -1 as many of "columnWidth" as fit. Given widths stay,
    // and the gaps share the rest.
    static QPainterPath createAdaptiveRow(const KLumioWaitingSkeletonParam& param, int& top);
    static QPainterPath createAdaptiveRow(const QList<int>& widths, const KLumioWaitingSkeletonParam& param,
                                          int& top);
    // "rowCnt" adaptive rows, or as many as fill "columnHeight"; the last one may reach past it.
    static QPainterPath createTable(const KLumioWaitingSkeletonParam& param, int& top);
    static QPainterPath createAdaptiveTable(const KLumioWaitingSkeletonParam& param, int& top);
    // A row of the widths, such as a heading, followed by a table; then as many of these as fill the odd
    // "columnHeight".
    static QPainterPath createOddEvenRow(const QList<int>& widths, const KLumioWaitingSkeletonParam& odd,
                                         const KLumioWaitingSkeletonParam& even, int& top);
    static QPainterPath createAdaptiveOddEvenTable(const QList<int>& widths,
                                                   const KLumioWaitingSkeletonParam& odd,
                                                   const KLumioWaitingSkeletonParam& even, int& top);

private:
    static bool isParamValid(const QMap<QString, int>& params, const QStringList& required);

    const QString m_id;
};
