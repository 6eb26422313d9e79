/*
 * Translates the states of a farm's controller into a drawing, a bubble icon and an effect. Show
 * does this at each change of state, and Grow adds one step in between, when half of the countdown
 * is over. Both start effects through Play, which resets the previous one first.
 */
namespace Fernhallow;

/// <summary>Shows the state of a farm: empty beds, falling seeds, sprouts, tall plants, ripe plants, and the harvest.</summary>
public sealed class HarvestBuilding_VisualImplemntation : Component
{
    private FeedbackPlayer? _lastFeedback;
    private Subscription? _growth;

    public required SpecialBuildingHarvestable controller { get; init; }
    public required BuildingView BuildingView { get; init; }

    /// <summary>Icon in the farm's bubble.</summary>
    public required Image Bubble { get; init; }
    public required FeedbackPlayer seed { get; init; }
    public required FeedbackPlayer cropNv1 { get; init; }
    public required FeedbackPlayer readyToClaimFeedback { get; init; }
    public required FeedbackPlayer claimedFeedback { get; init; }

    public void OnClaim()
    {
        controller.BuildingObject.EnableHandTutorial(false);
        // Started directly and not through Play, so the next change of state doesn't reset it.
        claimedFeedback.Play();
    }

    protected override void OnCreated()
    {
        foreach (var effect in (FeedbackPlayer[])[seed, cropNv1, readyToClaimFeedback, claimedFeedback]) Owner.Children.Add(effect.Owner);
        controller.OnChangeState += Show;
        controller.PlacedByFirstTime += static () => Log.Info("OnPlacedByFirstTime".SetColor("#F710C2"));
        // The hand that points at the farm is hidden while a tutorial points at something else.
        controller.BuildingObject.HandTutorial?.Get<PointingHand>()!.IsLowPriority = true;
    }

    private void Show(HarvBuildingState state)
    {
        if (state == HarvBuildingState.Tutorial) controller.BuildingObject.EnableHandTutorial(true);
        // Subscribes at the first change of state only. A second subscription would call Grow
        // twice for each update of the timer.
        _growth ??= Listen(controller.specialTimer, t => t.OnTimerUpdated += Grow, t => t.OnTimerUpdated -= Grow);
        Bubble.Sprite = Sprites.Get(state == HarvBuildingState.Tutorial ? "icon-sow" : "icon-harvest");
        // "tall" is missing here because only Grow sets it. A farm loaded late in its countdown
        // shows sprouts until the next update of the timer.
        BuildingView.State = state switch
        {
            HarvBuildingState.FirstClick or HarvBuildingState.Delay => "sown",
            HarvBuildingState.Waiting => "sprouts",
            HarvBuildingState.ReadyToClaim => "ripe",
            HarvBuildingState.Claimed => "reaped",
            _ => "bare",
        };
        controller.BuildingObject.UpdateObjectSorting();
        Play(state switch
        {
            HarvBuildingState.FirstClick or HarvBuildingState.Delay => seed,
            HarvBuildingState.Waiting => cropNv1,
            HarvBuildingState.ReadyToClaim => readyToClaimFeedback,
            _ => null,
        });
    }

    /// <summary>Shows tall plants when half of the countdown is over.</summary>
    private void Grow(int secondsLeft)
    {
        // GetNextTimer returns minutes, so 30 seconds for each minute are half of the countdown:
        // with 10 minutes, the plants are tall from 300 seconds left. The check for "sprouts" lets
        // this happen once per countdown.
        if (BuildingView.State != "sprouts" || secondsLeft > controller.GetNextTimer() * 30) return;
        BuildingView.State = "tall";
        controller.BuildingObject.UpdateObjectSorting();
        Play(cropNv1);
    }

    private void Play(FeedbackPlayer? effect)
    {
        // This also runs when the new effect is null. At Claimed, for example, the effect of the
        // ripe plants is reset and no other starts here.
        _lastFeedback?.Reset();
        _lastFeedback = effect;
        effect?.Play();
    }
}
