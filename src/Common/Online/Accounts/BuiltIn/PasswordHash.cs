using System.Security.Cryptography;

namespace Fernhallow;

/// <summary>The salted hash of a password. Hashing is slow on purpose, so that guessing a password takes too long.</summary>
internal sealed record PasswordHash(string Salt, string Hash, int Rounds)
{
    private const int CurrentRounds = 210_000;
    private const int Bytes = 32;

    internal static PasswordHash Create(string password)
    {
        var salt = RandomNumberGenerator.GetBytes(16);
        return new PasswordHash(Convert.ToBase64String(salt), Convert.ToBase64String(Derive(password, salt, CurrentRounds)), CurrentRounds);
    }

    internal bool Matches(string password)
    {
        if (Rounds > CurrentRounds) return false; // the number is damaged, and hashing with so many rounds could take very long
        try
        {
            return CryptographicOperations.FixedTimeEquals(
                Derive(password, Convert.FromBase64String(Salt), Rounds), Convert.FromBase64String(Hash));
        }
        catch (Exception exception) when (exception is FormatException or ArgumentException)
        {
            return false; // a damaged hash matches no password
        }
    }

    private static byte[] Derive(string password, byte[] salt, int rounds) =>
        Rfc2898DeriveBytes.Pbkdf2(password, salt, rounds, HashAlgorithmName.SHA512, Bytes);
}
