namespace Fernhallow;

/// <summary>
/// Text of the question whether to end the game. It promises that the village is kept, unless saving fails or the first tutorial isn't
/// finished.
/// </summary>
public sealed class QuitMessage : Component
{
    private bool _isFirstPlay = true;
    private string _shownKey = "Quit_Text";

    protected override void OnFrame()
    {
        _isFirstPlay = _isFirstPlay && !FirstPlay.IsFinished;
        var words = Preferences.IsWriteFailing ? "Quit_Unsaved" : _isFirstPlay ? "Quit_FirstPlay" : "Quit_Text";
        if (_shownKey == words) return;
        _shownKey = words;
        Require<LocalizeZeltTextUI>().Show(words);
    }
}
