namespace Fernhallow;

/// <summary>
/// Changes the appearance of the cards in the window with the daily gifts. Today's card is large and has buttons; earlier cards have a
/// stamp.
/// </summary>
public sealed class DailyRewardTesterStates : Component
{
    /// <summary>Cards in the order of the days.</summary>
    public required IReadOnlyList<Reward> rewards { get; init; }

    public IReadOnlyList<ImageColorPair> imagesToChangeColor { get; init; } = [];

    /// <summary>Shows a card in the given state. Does nothing if the week doesn't have this day.</summary>
    public void SetRewardState(int dayIndex, RewardState state)
    {
        if (dayIndex < 0 || dayIndex >= rewards.Count) return;
        var day = rewards[dayIndex];
        var isToday = state == RewardState.Selected;
        foreach (var sceneObject in day.All) sceneObject.Active = false;
        var (shown, hidden, isTouched) = state switch
        {
            RewardState.Selected => (day.selectedToActivate, day.selectedToDeactivate, day.selectedRaycastEnable),
            RewardState.Claimed => (day.claimedToActivate, day.claimedToDeactivate, day.claimedRaycastEnable),
            _ => (day.nextDayToActivate, day.nextDayToDeactivate, day.nextDayRaycastEnable),
        };
        foreach (var sceneObject in shown) sceneObject.Active = true;
        foreach (var sceneObject in hidden) sceneObject.Active = false;
        day.rewardObject.Transform.Size = isToday ? day.selectedSize : day.baseSize;
        day.raycastTargetImage?.TakesTouches = isTouched;
        day.backgroundArtifacts?.Transform.Scale =
            new Vector2(isToday ? day.selectedBackgroundArtifactsScale : day.deselectedBackgroundArtifactsScale);
        day.itemIconReward?.Transform.Scale = new Vector2(isToday ? day.selectedItemIconRewardScale : day.deselectedItemIconRewardScale);
    }

    public void ApplyImageColors()
    {
        foreach (var pair in imagesToChangeColor)
        {
            pair.imageBg?.Tint = pair.colorBg;
            pair.imagePattern?.Tint = pair.colorPattern;
        }
    }

    /// <summary>Card of one day, with the objects that are visible in each state.</summary>
    public sealed class Reward
    {
        public string name { get; init; } = "";
        public required SceneObject rewardObject { get; init; }
        public Image? raycastTargetImage { get; init; }
        public IReadOnlyList<SceneObject> selectedToActivate { get; init; } = [];
        public bool selectedRaycastEnable { get; init; }
        public IReadOnlyList<SceneObject> selectedToDeactivate { get; init; } = [];
        public IReadOnlyList<SceneObject> claimedToActivate { get; init; } = [];
        public bool claimedRaycastEnable { get; init; }
        public IReadOnlyList<SceneObject> claimedToDeactivate { get; init; } = [];
        public IReadOnlyList<SceneObject> nextDayToActivate { get; init; } = [];
        public bool nextDayRaycastEnable { get; init; }
        public IReadOnlyList<SceneObject> nextDayToDeactivate { get; init; } = [];
        public Vector2 baseSize { get; init; } = new(226, 339);
        public Vector2 selectedSize { get; init; } = new(292, 477);
        public SceneObject? backgroundArtifacts { get; init; }
        public SceneObject? itemIconReward { get; init; }
        public float selectedBackgroundArtifactsScale { get; init; } = 1.3f;
        public float selectedItemIconRewardScale { get; init; } = 2;
        public float deselectedBackgroundArtifactsScale { get; init; } = 1;
        public float deselectedItemIconRewardScale { get; init; } = 1.8f;

        internal IEnumerable<SceneObject> All =>
            [.. selectedToActivate, .. selectedToDeactivate, .. claimedToActivate, .. claimedToDeactivate, .. nextDayToActivate,
                .. nextDayToDeactivate];
    }

    /// <summary>Background of a card and the pattern on it, with a colour for each.</summary>
    public sealed record ImageColorPair(Image? imageBg, Image? imagePattern)
    {
        public Color colorBg { get; init; } = Color.Black;
        public Color colorPattern { get; init; } = Color.White;
    }
}
