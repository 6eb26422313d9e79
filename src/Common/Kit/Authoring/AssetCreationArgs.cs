using System.Globalization;
using System.Text.RegularExpressions;

namespace Fernhallow;

/// <summary>What the author answers when a new data asset is made.</summary>
public sealed class AssetCreationArgs
{
    private int _id;

    public AssetCreationArgs() { }

    public AssetCreationArgs(string name, int id)
    {
        Name = name;
        _id = id;
    }

    public string Name { get; set; } = "";

    /// <summary>At least 1 when it is set.</summary>
    public int ID { get => _id; set => _id = Math.Max(1, value); }

    public AssetCreationInfo? CreationInfo { get; set; }

    /// <summary>Makes the name fit beside existing ones; without one it is "Unnamed".</summary>
    public void ValidateName(IReadOnlyList<string> existingNames) =>
        Name = string.IsNullOrWhiteSpace(Name) ? "Unnamed" : FreeName(Name, existingNames);

    /// <summary>The name, or the next number behind it when it is taken: a second "Chest" becomes "Chest (1)".</summary>
    public static string FreeName(string name, IEnumerable<string> existingNames)
    {
        var numbered = new Regex(Regex.Escape(name) + @"\s\(([0-9]+)\)", RegexOptions.CultureInvariant);
        var highest = -1;
        foreach (var existing in existingNames)
        {
            if (numbered.Match(existing) is { Success: true } match)
            {
                if (int.TryParse(match.Groups[1].Value, CultureInfo.InvariantCulture, out var number)) highest = Math.Max(highest, number);
            }
            else if (existing == name)
            {
                highest = Math.Max(highest, 0);
            }
        }
        return highest < 0 ? name : $"{name} ({(highest + 1).ToInvariant()})";
    }
}

/// <summary>Base of the records that describe how one kind of asset is made.</summary>
public abstract class AssetCreationInfo : DataAsset;
