namespace Fernhallow;

/// <summary>What proves who somebody is: an address with its password, or what another service says.</summary>
public sealed record Credential(string Provider, string Name, string Secret)
{
    public static Credential Email(string email, string password) => new("password", email, password);

    public static Credential Google(string idToken) => new(PlayGames.Google, "id_token", idToken);

    public static Credential ForPlayGames(string serverCode) => new(PlayGames.Provider, "code", serverCode);

    /// <summary>Secrets never reach a log.</summary>
    public override string ToString() => Provider;
}
