/*
 * Compares names in the code and in the building data with the names of the sprites in the art
 * folder. FindErrors first builds sets of names from the atlas and the tables, then goes through
 * the code's texts and reports those that look like a sprite but match none. After that, it asks
 * StatesOf for the states of each special building and looks for a drawing of each one.
 */
using System.Text.RegularExpressions;

namespace Fernhallow.Tests;

/// <summary>Checks that the sprites named in the code exist, and that special buildings have a drawing for each of their states.</summary>
public sealed partial class SpriteNames : IContentCheck
{
    public IEnumerable<string> FindErrors()
    {
        var names = new AtlasSource(Path.Combine(GameContent.Folder, "art")).List("", typeof(Sprite)).ToHashSet();
        var kinds = names.Select(static n => n.Split('-')[0]).ToHashSet();
        // Keeps what stands between the slash and a "--": "figure-fox/arm-l--2" would give
        // "arm-l". Such a text in the code names a part, so the loop below skips it.
        var groups = names.Where(static n => n.Contains('/')).Select(static n => n[(n.IndexOf('/') + 1)..].Split("--")[0]).ToHashSet();
        var tables = Directory.GetFiles(Path.Combine(GameContent.Folder, "tables")).Select(Path.GetFileNameWithoutExtension).ToHashSet();
        foreach (var use in CodeText.All)
        {
            // A text such as "building-bakery" is recognised as a sprite wherever it appears. "tile-grass" is the beginning of several
            // names.
            if (!Name.IsMatch(use.Text) || !kinds.Contains(use.Text.Split('-')[0])
                || tables.Contains(use.Text) || groups.Contains(use.Text)) continue;
            if (!names.Contains(use.Text) && !names.Any(
                n => n.StartsWith(use.Text + "-", StringComparison.Ordinal) || n.StartsWith(use.Text + "/", StringComparison.Ordinal)))
                yield return $"{use.Place}: there is no picture \"{use.Text}\"";
        }
        foreach (var building in AssetReferencesData.Instance!.AllAssets.OfType<SpecialBuildingData>())
        {
            foreach (var state in StatesOf(building).Select(s => $"{building.Drawing}/state-{s}"))
            {
                if (!names.Any(n => n == state || n.StartsWith(state + "-", StringComparison.Ordinal)))
                    yield return $"{SourceFiles.Line("buildings.csv", building.ID)}: there is no picture \"{state}\"";
            }
        }
    }

    /// <summary>
    /// The order of the cases matters: a construction building gets its two states before its
    /// interactable type is looked at, and GivesGems counts only for the type Request.
    /// </summary>
    private static string[] StatesOf(SpecialBuildingData building) => building switch
    {
        ConstructionBuildingData => ["work", "done"],
        { SpecialInteractableType: not SpecialInteractableType.Request } => [],
        { GivesGems: true } => ["work", "rest"],
        _ => ["bare", "sown", "sprouts", "tall", "ripe", "reaped"],
    };

    /// <summary>
    /// Requires at least one hyphen, so a single word such as "fence" is never checked.
    /// </summary>
    [GeneratedRegex("^[a-z]+(-[a-z0-9]+)+(/[a-z0-9-]+)?$")]
    private static partial Regex Name { get; }
}
