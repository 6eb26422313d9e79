namespace Fernhallow;

/// <summary>What a player may want to do in the village. <see cref="GameStates"/> knows when each is allowed.</summary>
public enum PlayerAction
{
    /// <summary>Tap a building, a visitor or the great tree.</summary>
    TapWorld,

    /// <summary>See what stands there answer in its small way, also before the camera.</summary>
    TriggerReaction,

    /// <summary>Open what a special building is there for.</summary>
    UseFeature,

    /// <summary>Tap the sign of an area that is for sale.</summary>
    TapSign,

    /// <summary>Pick what grows on the ground.</summary>
    PickCrop,

    /// <summary>Take up a building that stands.</summary>
    MoveBuilding,

    /// <summary>Bring the held building to another place by a tap.</summary>
    PlaceByTap,

    /// <summary>Sell the goods that lie at the lower edge.</summary>
    Sell,

    /// <summary>Be asked whether to leave.</summary>
    LeaveGame,
}
