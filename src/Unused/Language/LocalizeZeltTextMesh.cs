namespace Fernhallow;

/// <inheritdoc cref="LocalizeZeltTextWorld"/>
public sealed class LocalizeZeltTextMesh : LocalizedTextBase;
