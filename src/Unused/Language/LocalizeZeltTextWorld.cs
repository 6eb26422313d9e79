namespace Fernhallow;

/// <summary>Localised text in the world.</summary>
public sealed class LocalizeZeltTextWorld : LocalizedTextBase;
