namespace Fernhallow;

/// <summary>A localized text inside the UI.</summary>
public sealed class LocalizeZeltTextUI : LocalizedTextBase;
