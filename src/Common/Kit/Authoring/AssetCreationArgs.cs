using System.Globalization;
using System.Text.RegularExpressions;

namespace Fernhallow;

/// <summary>Name and number that an author chooses for a new data asset.</summary>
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

    /// <summary>Number of the asset. Values below 1 are set to 1.</summary>
    public int ID { get => _id; set => _id = Math.Max(1, value); }

    public AssetCreationInfo? CreationInfo { get; set; }

    /// <summary>Makes the name unique among the existing names. A blank name becomes "Unnamed".</summary>
    public void ValidateName(IReadOnlyList<string> existingNames) =>
        Name = string.IsNullOrWhiteSpace(Name) ? "Unnamed" : FreeName(Name, existingNames);

    /// <summary>Returns the name, followed by a number if the name is taken: a second "Chest" becomes "Chest (1)".</summary>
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

/// <summary>Base of the records that describe how one kind of data asset is created.</summary>
public abstract class AssetCreationInfo : DataAsset;
