namespace Fernhallow;

/// <summary>Actions of the player in the village. <see cref="GameStates.Allows"/> tells whether an action is allowed now.</summary>
public enum PlayerAction
{
    /// <summary>Tap a building, a visitor or the great tree.</summary>
    TapWorld,

    /// <summary>Tap something that reacts with a small animation. Also allowed while the player takes a photo.</summary>
    TriggerReaction,

    /// <summary>Open the feature of a special building.</summary>
    UseFeature,

    /// <summary>Tap the sign of an area that is for sale.</summary>
    TapSign,

    /// <summary>Pick something that grows on the ground.</summary>
    PickCrop,

    /// <summary>Start moving a building that stands in the village.</summary>
    MoveBuilding,

    /// <summary>Tap another plot while placing a building, so that the building moves there.</summary>
    PlaceByTap,

    /// <summary>Sell goods from the bar at the lower edge of the screen.</summary>
    Sell,

    /// <summary>Open the question whether to quit the game.</summary>
    LeaveGame,
}
