namespace Fernhallow;

/// <summary>Proves who a player is: an e-mail address with its password, or a token of another service.</summary>
public sealed record Credential(string Provider, string Name, string Secret)
{
    public static Credential Email(string email, string password) => new("password", email, password);

    public static Credential Google(string idToken) => new(PlayGames.Google, "id_token", idToken);

    public static Credential ForPlayGames(string serverCode) => new(PlayGames.Provider, "code", serverCode);

    /// <summary>Returns only the provider's name, so that a secret can't get into the log.</summary>
    public override string ToString() => Provider;
}
