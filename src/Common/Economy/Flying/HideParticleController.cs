namespace Fernhallow;

/// <summary>Hides a flying coin while a window lies over the village, or somebody speaks.</summary>
public sealed class HideParticleController : Component
{
    private bool _hides;

    public required SceneObject _ResourceImage { get; init; }
    public bool AlwaysHide { get; set; }

    /// <summary>The buttons for placing are a window, too, but hide nothing of the village.</summary>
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

    /// <summary>Nor does it fly across somebody's words, except in the first play, which tells of the first log and its coins.</summary>
    private void UpdateVisibility() =>
        _ResourceImage.Active = !IsCovered && (!GameStates.Is(GameState.Story) || GameStates.Is(GameState.MainTutorial));
}
