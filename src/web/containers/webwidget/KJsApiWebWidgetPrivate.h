/*
 * Holds the state that the source files of KJsApiWebWidget share: the attribute maps, the shell,
 * the shadow and the browser ID.
 */
#pragma once

#include "web/containers/webwidget/KJsApiWebWidget.h"

#include <QPointer>
#include <QVariantMap>

class KJsApiTraceInfo;

struct KJsApiWebWidget::Private
{
    QVariantMap windowAttributes;
    QVariantMap browserAttributes;
    QVariantMap nativeAttributes;
    bool isCreated = false;
    bool followsFailedPage = true;
    /* Weak pointers, because either widget can be deleted elsewhere. */
    QPointer<QWidget> shell;
    QPointer<QWidget> shadow;
    KJsApiTraceInfo* trace = nullptr;
    int browserId = -1;

    QVariant native(const char* group, const char* key, const QVariant& usual = {}) const
    {
        /* A missing group becomes an empty map, so `usual` is returned for it as for a missing
           key. */
        return nativeAttributes.value(group).toMap().value(key, usual);
    }
};
