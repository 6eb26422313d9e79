using System.Globalization;

namespace Fernhallow;

/// <summary>Example of a data file with arrays and dictionaries.</summary>
#pragma warning disable CS8981 // the data file uses this lower-case name
public sealed class arrayTest : DataAsset
#pragma warning restore CS8981
{
    private const string Path = "Tests/arrayTest";

    public int[] level { get; init; } = [];
    public int[] gacha_Monedas_Min { get; init; } = [];
    public int[] gacha_Monedas_Max { get; init; } = [];

    /// <summary>Example of a nested dictionary: the values are found by a number and then by a text.</summary>
    public Dictionary<int, Dictionary<string, int>> dad { get; init; } = [];
    public Dictionary<int, string> test { get; init; } = [];

    internal static SceneObject Compose()
    {
        var asset = Resources.Load<arrayTest>(Path) ?? new arrayTest();
        return DevUi.Lines(
        [
            .. asset.level.Select((level, i) => Line($"Level {level}: {asset.gacha_Monedas_Min[i]} to {asset.gacha_Monedas_Max[i]} coins")),
            .. asset.dad.SelectMany(static row => row.Value.Select(cell => Line($"dad[{row.Key}, {cell.Key}] = {cell.Value}"))),
            .. asset.test.Select(static entry => Line($"test[{entry.Key}] = {entry.Value}")),
        ]);

        static string Line(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);
    }
}
