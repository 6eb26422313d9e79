using System.Security.Cryptography;
using System.Text;

namespace DovrinFramework;

public enum EncryptionType
{
    None = 0,
    AES = 1,
}

/// <summary>Converts the text of a save file to the bytes on the disk, and back. The bytes can be encrypted.</summary>
public sealed class SaveFileSettings(EncryptionType encryptionType, string password)
{
    private const int SaltBytes = 16;
    private const int NonceBytes = 12;
    private const int TagBytes = 16;
    private const int KeyBytes = 32;
    private const int Rounds = 100_000;

    /// <summary>
    /// First bytes of an encrypted file. No text begins like this. So both plain and encrypted files can be read, whatever the current
    /// settings are.
    /// </summary>
    private static readonly byte[] _mark = [0, .. "sealed1"u8];

    // Calculating the key is slow on purpose, so the key is kept while the game runs.
    private byte[] _salt = RandomNumberGenerator.GetBytes(SaltBytes);
    private byte[]? _key;

    public EncryptionType EncryptionType { get; } = encryptionType;

    internal static bool IsEncrypted(ReadOnlySpan<byte> data) => data.StartsWith(_mark);

    internal byte[] Write(string text)
    {
        var plain = Encoding.UTF8.GetBytes(text);
        if (EncryptionType == EncryptionType.None) return plain;
        _key ??= KeyFor(_salt);
        var (nonce, tag, hidden) = (RandomNumberGenerator.GetBytes(NonceBytes), new byte[TagBytes], new byte[plain.Length]);
        using var aes = new AesGcm(_key, TagBytes);
        aes.Encrypt(nonce, plain, hidden, tag);
        return [.. _mark, .. _salt, .. nonce, .. tag, .. hidden];
    }

    /// <exception cref="FormatException">The password is wrong, or the file was changed.</exception>
    internal string Read(byte[] data)
    {
        if (!IsEncrypted(data)) return Encoding.UTF8.GetString(data);
        var rest = data.AsSpan(_mark.Length);
        if (rest.Length < SaltBytes + NonceBytes + TagBytes) throw new FormatException("The end of the file is missing.");
        var (salt, plain) = (rest[..SaltBytes].ToArray(), new byte[rest.Length - SaltBytes - NonceBytes - TagBytes]);
        var key = _key != null && salt.AsSpan().SequenceEqual(_salt) ? _key : KeyFor(salt);
        try
        {
            using var aes = new AesGcm(key, TagBytes);
            aes.Decrypt(rest.Slice(SaltBytes, NonceBytes), rest[(SaltBytes + NonceBytes + TagBytes)..],
                rest.Slice(SaltBytes + NonceBytes, TagBytes), plain);
        }
        catch (CryptographicException fault)
        {
            throw new FormatException("The password doesn't open it.", fault);
        }
        (_salt, _key) = (salt, key);
        return Encoding.UTF8.GetString(plain);
    }

    private byte[] KeyFor(byte[] salt) => Rfc2898DeriveBytes.Pbkdf2(password, salt, Rounds, HashAlgorithmName.SHA256, KeyBytes);
}
