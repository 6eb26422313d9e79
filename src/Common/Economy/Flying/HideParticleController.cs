namespace Fernhallow;

/// <summary>Hides a flying reward while a window covers the village or a dialogue is shown.</summary>
public sealed class HideParticleController : Component
{
    private bool _hides;

    public required SceneObject _ResourceImage { get; init; }
    public bool AlwaysHide { get; set; }

    /// <summary>
    /// Whether a window covers the village. The buttons for placing a building are a window, too, but they cover nothing.
    /// </summary>
    private static bool IsCovered => MenuController.Instance.OrNull()?.IsShowingAnyWindow() == true && !GameStates.Is(GameState.Placing);

    public void HideInUI()
    {
        _hides = true;
        UpdateVisibility();
    }

    protected override void OnEnabled()
    {
        if (AlwaysHide) HideInUI();
    }

    protected override void OnFrame()
    {
        if (_hides) UpdateVisibility();
    }

    protected override void OnDisabled()
    {
        _hides = false;
        _ResourceImage.Active = true;
    }

    /// <summary>
    /// Dialogues hide the reward as well, except in the main tutorial: there the dialogue is about the first log and its coins.
    /// </summary>
    private void UpdateVisibility() =>
        _ResourceImage.Active = !IsCovered && (!GameStates.Is(GameState.Story) || GameStates.Is(GameState.MainTutorial));
}
