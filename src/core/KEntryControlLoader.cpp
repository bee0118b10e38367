#include "core/KEntryControlLoader.h"

#include "platform/krt/dirs.h"
#include "platform/krt/krt.h"
#include "platform/krt/product.h"

KEntryControlLoader::KEntryControlLoader(QObject* parent)
    : QObject(parent)
{
    krt::kentrycontrol::init(
        krt::dirs::frameworks("addons/kentrycontrol/" + krt::getLibFileName("kentrycontrol")));
}

#include "moc_KEntryControlLoader.cpp"
