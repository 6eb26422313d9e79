namespace Fernhallow;

/// <summary>Marks an object that shows looks of the player's figure.</summary>
public sealed class AvatarLookPart : Component;
