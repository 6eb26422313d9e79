namespace Fernhallow;

/// <summary>The player who is signed in, with all services that this player can use to sign in.</summary>
public sealed record AccountUser(string UserId, string Email, string DisplayName, IReadOnlyList<ProviderEntry> ProviderData);

public sealed record ProviderEntry(string ProviderId, string DisplayName);
