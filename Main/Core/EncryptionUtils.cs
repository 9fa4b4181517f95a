using System.Buffers.Binary;
using System.Security.Cryptography;

namespace Tarnwick.Main.Core;

/// Encrypts bytes with AES. The result is the length of the initialisation vector, the vector, and the encrypted data.
public static class EncryptionUtils
{
    public static readonly int AesKeySize = 16;

    /// Fills up keys that are too short. It must be the same in all versions that exchange data.
    public static byte KeyPadding { get; set; } = 0x20;

    public static byte[]? AesEncrypt(byte[]? data, byte[]? key)
    {
        if (data is not { Length: > 0 } || key == null)
            return data;
        using var aes = Aes.Create();
        aes.Key = GetKeyInCorrectFormat(key);
        var sealedData = aes.EncryptCbc(data, aes.IV);
        var buffer = new byte[4 + aes.IV.Length + sealedData.Length];
        BinaryPrimitives.WriteInt32LittleEndian(buffer, aes.IV.Length);
        aes.IV.CopyTo(buffer, 4);
        sealedData.CopyTo(buffer, 4 + aes.IV.Length);
        return buffer;
    }

    public static byte[]? AesDecrypt(byte[]? data, byte[]? key)
    {
        if (data is not { Length: > 0 } || key == null)
            return data;
        // The vector always has this length; anything else is damaged data.
        if (data.Length < 20 || BinaryPrimitives.ReadInt32LittleEndian(data) != 16)
            throw new CryptographicException("This is no sealed buffer");
        using var aes = Aes.Create();
        aes.Key = GetKeyInCorrectFormat(key);
        return aes.DecryptCbc(data.AsSpan(20), data.AsSpan(4, 16));
    }

    public static byte[] GetKeyInCorrectFormat(byte[] key)
    {
        if (key.Length == AesKeySize)
            return key;
        var shaped = new byte[AesKeySize];
        Array.Fill(shaped, KeyPadding);
        key.CopyTo(shaped, 0);
        return shaped;
    }
}
