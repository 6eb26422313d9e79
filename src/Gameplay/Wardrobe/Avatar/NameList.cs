namespace Fernhallow;

/// <summary>Names that a newcomer may have, parted by commas.</summary>
public sealed class NameList(string text) : DataAsset
{
    public const string Path = "RandomNames/PlayerNames";

    public string[] Names { get; } = text.Split(',');
}
