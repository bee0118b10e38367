#pragma once

#include <cryptopp/seckey.h>
#include <cryptopp/sm4.h>

#include <array>
#include <cstdint>

namespace corvane {

// What the published cipher and the suite's variant of it differ in.
struct SM4Tables
{
    std::array<std::uint8_t, 256> substitution;
    std::array<std::uint32_t, 32> keyConstants;
};

extern const SM4Tables StandardSM4Tables;
extern const SM4Tables VariantSM4Tables;

// The SM4 structure over one set of tables, as a block cipher of Crypto++. Both directions run the same
// rounds; the decrypting one takes the round keys in reverse.
class SM4Transformation : public CryptoPP::BlockCipherImpl<CryptoPP::SM4_Info>
{
public:
    void ProcessAndXorBlock(const CryptoPP::byte* in, const CryptoPP::byte* xorBlock,
                            CryptoPP::byte* out) const override;

protected:
    explicit SM4Transformation(const SM4Tables& tables)
        : m_tables(&tables)
    {}

    void UncheckedSetKey(const CryptoPP::byte* key, unsigned int length,
                         const CryptoPP::NameValuePairs& parameters) override;

private:
    const SM4Tables* m_tables;
    CryptoPP::FixedSizeSecBlock<CryptoPP::word32, 32> m_roundKeys;
};

template<const SM4Tables& tables>
struct SM4Family
{
    class Transformation : public SM4Transformation
    {
    protected:
        Transformation()
            : SM4Transformation(tables)
        {}
    };

    using Encryption = CryptoPP::BlockCipherFinal<CryptoPP::ENCRYPTION, Transformation>;
    using Decryption = CryptoPP::BlockCipherFinal<CryptoPP::DECRYPTION, Transformation>;
};

// The cipher of GB/T 32907-2016.
using StdSM4 = SM4Family<StandardSM4Tables>;
// The suite's variant. What one of the two has encrypted, the other can't decrypt.
using SM4 = SM4Family<VariantSM4Tables>;

} // namespace corvane
