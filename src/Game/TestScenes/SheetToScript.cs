namespace Fernhallow;

/// <summary>Address of an online spreadsheet, and the list of its pages.</summary>
public sealed class SheetToScript : DataAsset
{
    public string sheetURL { get; init; } = "";
    public sheet[] sheets { get; init; } = [];

    internal static SceneObject Compose() => DevUi.Lines(Resources.Load<SheetToScript>("Tests/SheetToScript") is { } asset
        ? [asset.sheetURL, .. asset.sheets.Select(static s => $"{s.Name}, page {s.Gid}{(s.Enabled ? "" : ", left out")}: {s.Guid}")] : []);

    /// <param name="Gid">Number of the page in the address that a browser shows.</param>
    /// <param name="Guid">ID of the page, which stays the same when the page is renamed.</param>
#pragma warning disable CS8981 // the data file uses this lower-case name
    public sealed record sheet(string Name, string Gid, bool Enabled, string Guid);
#pragma warning restore CS8981
}
