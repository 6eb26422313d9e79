namespace Fernhallow.Core;

/// <summary>Asks the player now and then to rate the game.</summary>
[Seam("when to ask, and the popup that asks")]
public sealed class RateMeManager : Component;
