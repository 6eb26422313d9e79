namespace Fernhallow;

/// <summary>
/// A line whose speaker is chosen when the dialogue starts. The variable "characters" of the flowchart lists the speakers.
/// </summary>
public sealed class SnuvelSay_UsingVariables : ZeltSay
{
    public const string Characters = "characters";

    public SnuvelSay_UsingVariables() => Character = "";

    public int CharacterIndex { get; set; }
    public PortraitSuffixes PortraitSuffix { get; set; }

    protected override void ConfigureSayDialog()
    {
        var all = Flowchart.GetVariable<List<ZeltCharacter>>(Characters)?.Value ?? [];
        var speaker = CharacterIndex >= 0 && CharacterIndex < all.Count ? all[CharacterIndex] as SnuvelCharacter : null;
        ConfigureSayDialog(speaker, speaker?.GetPortraitBySuffix(PortraitSuffix));
    }
}
