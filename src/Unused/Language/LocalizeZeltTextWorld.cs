namespace Fernhallow;

/// <summary>A localized text placed in the world.</summary>
public sealed class LocalizeZeltTextWorld : LocalizedTextBase;
