namespace Fernhallow;

/// <summary>Marks what shows a look of the player's own figure.</summary>
public sealed class AvatarLookPart : Component;
