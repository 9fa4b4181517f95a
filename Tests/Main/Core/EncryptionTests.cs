/*
 * Checks that encryption can be undone, gives other bytes each time and rejects data that was cut
 * off.
 */
using Tarnwick.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.Core;

public sealed class EncryptionTests
{
    [Fact]
    public void Encrypted_bytes_can_be_decrypted_and_are_different_each_time()
    {
        byte[] key = [1, 2, 3],
            data = [.. Enumerable.Range(0, 16).Select(i => (byte)(i * 17))];
        var once = EncryptionUtils.AesEncrypt(data, key)!;
        // Sixteen bytes fill a whole AES block, so padding adds another.
        Assert.Equal(4 + 16 + 32, once.Length);
        Assert.NotEqual(once, EncryptionUtils.AesEncrypt(data, key));
        Assert.Equal(data, EncryptionUtils.AesDecrypt(once, key));
        Assert.ThrowsAny<System.Security.Cryptography.CryptographicException>(() => EncryptionUtils.AesDecrypt(once[..40], key));
    }
}
