namespace Fernhallow;

/// <summary>A player's account, as saved by the <see cref="SignInService"/>. Passwords are stored only as hashes.</summary>
internal sealed class AccountRecord
{
    public string Id { get; set; } = "";
    public string Email { get; set; } = "";
    public string Name { get; set; } = "";
    public PasswordHash? Password { get; set; }

    /// <summary>
    /// Hash of the temporary password that was sent by mail. It replaces the account's password when the player signs in with it.
    /// </summary>
    public PasswordHash? Letter { get; set; }
    public DateTimeOffset LetterUntil { get; set; }

    /// <summary>The player's IDs at other services that can be used to sign in, by the names of these services.</summary>
    public Dictionary<string, string> Providers { get; set; } = [];

    /// <summary>Hashes of the tokens with which devices stay signed in.</summary>
    public List<string> Sessions { get; set; } = [];
}
