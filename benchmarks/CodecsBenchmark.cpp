/*
 * Measures base64 throughput in both directions. The input is made on first use and then shared by
 * all benchmarks. Both decoders get text that Qt encoded before the timed loop, and all rates
 * count the decoded bytes, so encoding and decoding can be compared.
 */
#include "Beside.h"
#include "runtime/TextCodecs.h"

#include <benchmark/benchmark.h>

// Compares the built-in codecs with Qt's, on the same bytes.

namespace {

const QByteArray& bytes()
{
    static const QByteArray content = [] {
        QByteArray noise(1 << 20, '\0');
        // A fixed start gives the same noise in every run. The state wraps at 32 bits, and its top
        // byte is taken because the low bits of such a generator repeat soon. The first state is
        // 1,015,568,748, which gives the byte 60.
        quint32 state = 1;
        for (char& byte : noise)
            byte = char((state = state * 1664525 + 1013904223) >> 24);
        return noise;
    }();
    return content;
}

void countBytes(benchmark::State& state)
{
    state.SetBytesProcessed(state.iterations() * bytes().size());
}

} // namespace

static void Base64Encode(benchmark::State& state)
{
    for (auto _ : state) {
        // Allocated inside the loop, because Qt's function also allocates its result each time.
        QByteArray text(int(base64EncodedSize(std::size_t(bytes().size()))), Qt::Uninitialized);
        benchmark::DoNotOptimize(base64Encode(bytes().constData(), std::size_t(bytes().size()), text.data()));
    }
    countBytes(state);
}
BENCHMARK(Base64Encode);

static void QtBase64Encode(benchmark::State& state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(bytes().toBase64());
    countBytes(state);
}
BENCHMARK(QtBase64Encode);

static void Base64Decode(benchmark::State& state)
{
    const QByteArray text = bytes().toBase64();
    for (auto _ : state) {
        QByteArray decoded(int(base64DecodedSize(std::size_t(text.size()))), Qt::Uninitialized);
        benchmark::DoNotOptimize(base64Decode(text.constData(), std::size_t(text.size()), decoded.data()));
    }
    countBytes(state);
}
BENCHMARK(Base64Decode);

static void QtBase64Decode(benchmark::State& state)
{
    const QByteArray text = bytes().toBase64();
    for (auto _ : state)
        benchmark::DoNotOptimize(QByteArray::fromBase64(text));
    countBytes(state);
}
BENCHMARK(QtBase64Decode);

static const Beside besides[] = {
    {"Base64, encode", "Base64Encode", "QByteArray", "QtBase64Encode"},
    {"Base64, decode", "Base64Decode", "QByteArray", "QtBase64Decode"},
};
