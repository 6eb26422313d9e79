using Fernhallow.Tutorials;
using Fernhallow.Visitors;

namespace Fernhallow.Narrative;

/// <summary>
/// Brings small moments to the village once the player knows it and a second neighbour has come: at each start, and when the player returns
/// to the window in a new hour.
/// </summary>
public sealed class SnuvelActivitiesManager : Component
{
    private const float CoverSeconds = 0.3f;
    private const float UncoverSeconds = 0.7f;

    private Routine? _reloading;
    private Listening? _cover;

    /// <summary>The first moments are there, so that a return can bring others.</summary>
    public bool firstLoadReady { get; private set; }

    public IReadOnlyList<NActivityController> generatedNonCharacterActivities { get; private set; } = [];

    public static bool HasUnlockedMinCharacters => CharactersManager.Instance?.CurrentCharacters.Count > 1;

    public void LoadActivities()
    {
        firstLoadReady = true;
        SnuvelActivityLoader.UpdateFilteredSceneActivities();
        SnuvelActivityLoader.LoadSceneActivities(out var generated);
        generatedNonCharacterActivities = generated;
    }

    /// <summary>The same behind a cover, so that nothing pops up before the player's eyes.</summary>
    public void ReloadActivities()
    {
        _cover?.Dispose();
        _cover = Play.Enter(PlayMode.Occupied, this);
        ScreenEffectsManager.Instance.OverlayFadeTo(1, CoverSeconds, () =>
        {
            if (!Destroyed) LoadActivities();
            _cover.Dispose();
            ScreenEffectsManager.Instance.OverlayFadeTo(0, UncoverSeconds);
        });
    }

    protected override void OnStarted() =>
        FernhallowGameManager.Instance.Loaded.WhenDone(
            this, () => FernhallowTutorialController.Instance.Finished.WhenDone(this, () => Run(Begin())));

    protected override void OnFocus(bool gained)
    {
        if (!gained || !firstLoadReady || !SnuvelActivityLoader.HasTimePassedForNewSeed()) return;
        _reloading?.Stop();
        _reloading = Run(ReloadWhenCalm()); // the moment that is talking now must not vanish
    }

    private IEnumerator<Wait> ReloadWhenCalm()
    {
        yield return Wait.Until(static () => Play.IsCalm);
        ReloadActivities();
    }

    private IEnumerator<Wait> Begin()
    {
        while (!HasUnlockedMinCharacters) yield return Wait.Seconds(1);
        LoadActivities();
    }
}
