namespace Fernhallow;

/// <summary>A line for whoever the dialogue was begun with: the speaker stands in the variable "characters".</summary>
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
