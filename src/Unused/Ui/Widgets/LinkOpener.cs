namespace Fernhallow;

/// <summary>Opens the web address when the player taps a link in the text of the same object.</summary>
public sealed class LinkOpener : Component
{
    private readonly HashSet<string> _usedLinks = [];

    /// <summary>Links that the player has opened.</summary>
    public IReadOnlySet<string> usedLinks => _usedLinks;

    protected override void OnStarted()
    {
        var label = Require<Label>();
        label.TakesTouches = true;
        label.LinkClicked += Open;
    }

    private void Open(string link)
    {
        _usedLinks.Add(link);
        App.OpenAddress(link);
    }
}
