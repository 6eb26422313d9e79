namespace Fernhallow;

/// <summary>A named bit of <see cref="PlaceableContents"/>.</summary>
public readonly record struct PlaceableContent(string name, int value)
{
    public static PlaceableContent Empty { get; } = new("Empty", 0);
}

/// <summary>Everything that can be on a cell of the grid, as one bit each.</summary>
public sealed class PlaceableContents : DataAsset
{
    public const string RESOURCES_FILE_NAME = "Contents_PlaceableSystem";

    public const int Ground = 1;
    public const int Building = 2;

    /// <summary>Ground on which a building can stand.</summary>
    public const int Plot = 4;

    /// <summary>Visitors and the player's own figure.</summary>
    public const int Visitor = 8;
    public const int GroundReward = 32;
    public const int Walking = 256;

    private string[] _contentNames = [];

    public IReadOnlyList<PlaceableContent> contents { get; init; } =
    [
        new(nameof(Ground), Ground), new(nameof(Building), Building), new(nameof(Plot), Plot),
        new(nameof(Visitor), Visitor), new(nameof(GroundReward), GroundReward), new(nameof(Walking), Walking),
    ];

    public string[] ContentNames => _contentNames.Length > 0 ? _contentNames : _contentNames = [.. contents.Select(static c => c.name)];
}

/// <summary>Marks a number that is a bit mask of <see cref="PlaceableContents"/>.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class PlaceableContentMaskAttribute : Attribute;
