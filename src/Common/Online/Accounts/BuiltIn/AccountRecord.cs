namespace Fernhallow;

/// <summary>One account of the <see cref="SignInService"/>. No password stands here, only what one can be compared with.</summary>
internal sealed class AccountRecord
{
    public string Id { get; set; } = "";
    public string Email { get; set; } = "";
    public string Name { get; set; } = "";
    public PasswordHash? Password { get; set; }

    /// <summary>The password of a letter. It becomes the account's own with its first use.</summary>
    public PasswordHash? Letter { get; set; }
    public DateTimeOffset LetterUntil { get; set; }

    /// <summary>Other ways to come in: the provider, and who the player is there.</summary>
    public Dictionary<string, string> Providers { get; set; } = [];

    /// <summary>Hashes of what devices come back with.</summary>
    public List<string> Sessions { get; set; } = [];
}
