namespace Fernhallow;

/// <summary>Who is signed in, and by which ways this player can come in.</summary>
public sealed record AccountUser(string UserId, string Email, string DisplayName, IReadOnlyList<ProviderEntry> ProviderData);

public sealed record ProviderEntry(string ProviderId, string DisplayName);
