#include "runtime/patching/EnsemblePatch.h"
#include "updates/UpdateMaker.h"

#include <QtEndian>

#include <algorithm>
#include <cstdlib>

namespace {

// Few generated inputs can be decompressed, so half of them are compressed here, as small numbers that are
// mostly valid.
QByteArray packed(const QByteArray& input)
{
    QVector<qint64> control;
    const int count = std::min(input.size(), 24);
    for (int i = 0; i < count; ++i)
        control.append(input[i] == 127 ? 0x7fffffff : input[i]);
    return updates::packPatch(control, input, input, input.size());
}

// Generated input would fail the checksums at the beginning, so it changes the last difference of a valid
// patch: each two bytes are a position and its new value.
QByteArray spoiledEnsemble(const QByteArray& old, const QByteArray& input)
{
    QByteArray patch = updates::makeEnsemblePatch(old, old.mid(40, 100) + QByteArray(60, 'n') + old.left(90));
    const int begin = patch.lastIndexOf("GBSDIF42");
    for (int i = 0; i + 1 < input.size(); i += 2)
        patch[begin + uchar(input[i]) % (patch.size() - begin)] = input[i + 1];
    return patch;
}

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const uchar* data, std::size_t size)
{
    if (size == 0)
        return 0;
    const QByteArray input(reinterpret_cast<const char*>(data) + 1, int(size) - 1);
    const QByteArray patch = data[0] % 2 ? packed(input) : input;
    const QByteArray old(300, 'o');
    QByteArray madeByEnsemble;
    patching::ensemblePatchBytes(data[0] % 4 < 2 ? spoiledEnsemble(old, input) : input, old, madeByEnsemble);
    // So short an input can't create new data of this size.
    const bool isHuge =
        patch.size() >= 32 && qFromLittleEndian<qint32>(patch.constData() + 24) > 64 * 1024 * 1024;
    char* made = nullptr;
    if (!isHuge)
        patching::bspatchBuffer(patch.constData(), patch.size(), old.constData(), old.size(), &made, nullptr);
    std::free(made);
    return 0;
}
