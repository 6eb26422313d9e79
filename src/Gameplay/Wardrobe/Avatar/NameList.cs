namespace Fernhallow;

/// <summary>List of random names for new players, separated by commas.</summary>
public sealed class NameList(string text) : DataAsset
{
    public const string Path = "RandomNames/PlayerNames";

    public string[] Names { get; } = text.Split(',');
}
