using System.Net.Mail;
using System.Security.Cryptography;
using System.Text;

namespace Fernhallow;

/// <summary>Helper methods for accounts and cloud copies.</summary>
public static class CloudUtils
{
    private const string Alphabet = "0123456789ABCDEFGHIJKLMNOPQRSTUVXYZabcdefghijklmnopqrstuvwxyz-._";

    private static readonly ResetAtRestart _reset = new(static () => _reachable = null);

    private static Func<bool>? _reachable;

    /// <summary>Used only by tests: replaces the check whether there is a network.</summary>
    internal static Func<bool>? Reachable { set => _reachable = value; }

    /// <summary>Whether the text is a plain e-mail address, without a name before it or spaces around it.</summary>
    public static bool IsValidEmail(string email) => MailAddress.TryCreate(email, out var address) && address.Address == email;

    /// <summary>
    /// Whether accounts can be used at the moment. Built-in services need no network, so the result is always true for them.
    /// </summary>
    public static bool InternetAvailable() =>
        _reachable?.Invoke() ?? (!ServiceAddresses.IsSet(SignInClient.Service) || App.NetworkReachable);

    public static bool IsUserAdult() => !CCPA.isMinor();

    public static bool IsUserAlreadyLogged() => IsUserAdult() && FirebaseManager.IsLoggedIn();

    /// <summary>Returns random characters that can't be guessed, for passwords and tokens.</summary>
    public static string GenerateRandomString(int length)
    {
        if (length < 1) throw new ArgumentException("Expected nonce to have positive length");
        var result = new StringBuilder(length);
        Span<byte> batch = stackalloc byte[16];
        while (result.Length < length)
        {
            RandomNumberGenerator.Fill(batch);
            foreach (var one in batch)
            {
                if (result.Length < length && one < Alphabet.Length) result.Append(Alphabet[one]);
            }
        }
        return result.ToString();
    }

    public static string GenerateSHA256NonceFromRawNonce(string rawNonce) =>
        Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(rawNonce)));
}
