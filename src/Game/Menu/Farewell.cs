namespace Fernhallow;

/// <summary>Promises to keep the village only while that is done.</summary>
public sealed class Farewell : Component
{
    private bool _isFirstPlay = true;
    private string _told = "Quit_Text";

    protected override void OnFrame()
    {
        _isFirstPlay = _isFirstPlay && !FirstPlay.IsFinished;
        var words = Preferences.AreStuck ? "Quit_Unsaved" : _isFirstPlay ? "Quit_FirstPlay" : "Quit_Text";
        if (_told == words) return;
        _told = words;
        Require<LocalizeZeltTextUI>().Show(words);
    }
}
