namespace Fernhallow.Presentation;

/// <inheritdoc cref="LocalizeZeltTextWorld"/>
public sealed class LocalizeZeltTextMesh : LocalizedTextBase;
