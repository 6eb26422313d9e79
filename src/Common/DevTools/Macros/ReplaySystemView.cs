namespace Fernhallow;

/// <summary>Shows and hides the window of the macro recorder. Recording and playing also work while the window is hidden.</summary>
public sealed class ReplaySystemView : Component
{
    public required SceneObject replaySystemGO { get; init; }

    internal static SceneObject Compose()
    {
        var recorder = RecordInputsView.Compose();
        return Ui.Canvas("Macros", 970, recorder, VirtualKeyBoard.Compose()).With(
            new VirtualTouch(), new SaveReplayInputs(), new WriteReplayInputs(), new ReadReplayInputs(),
            new ReplaySystemView { replaySystemGO = recorder });
    }

    protected override void OnEnabled() => Listen(() => ReplayToolCheatView.OnShowReplaySystemUI += Show,
        () => ReplayToolCheatView.OnShowReplaySystemUI -= Show);

    private void Show(bool isShown) => replaySystemGO.Active = isShown;
}
