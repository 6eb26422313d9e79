namespace Fernhallow.Narrative;

/// <summary>While somebody speaks the village only listens: taps rest, and the HUD steps back.</summary>
public sealed class StoryMode : Component
{
    private const float Seconds = 0.3f;

    private Listening? _mode;
    private bool _hidHud;
    private float _silence;

    protected override void OnLateFrame()
    {
        var speaks = SayDialog.IsAnyShown || MenuDialog.ActiveMenuDialog is { Running: true };
        _silence = speaks ? 0 : _silence + Time.UnscaledDelta;
        if (speaks && _mode == null) Begin();
        else if (_mode != null && _silence > Seconds) End(); // between two speakers nothing flickers
    }

    private void Begin()
    {
        _mode = Play.Enter(PlayMode.Story, this);
        _hidHud = InGameUIController.Instance.OrNull()?.IsEnable() ?? false;
        if (_hidHud) InGameUIController.Instance!.EnableInGameUI(false, 0, Seconds);
    }

    private void End()
    {
        _mode!.Dispose();
        _mode = null;
        if (_hidHud) InGameUIController.Instance.OrNull()?.EnableInGameUI(true, 1, Seconds);
    }
}
