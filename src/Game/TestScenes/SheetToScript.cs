namespace Fernhallow;

/// <summary>Names the pages of an online spreadsheet, and which of them count.</summary>
public sealed class SheetToScript : DataAsset
{
    public string sheetURL { get; init; } = "";
    public sheet[] sheets { get; init; } = [];

    internal static SceneObject Compose() => DevUi.Lines(Resources.Load<SheetToScript>("Tests/SheetToScript") is { } asset
        ? [asset.sheetURL, .. asset.sheets.Select(static s => $"{s.Name}, page {s.Gid}{(s.Enabled ? "" : ", left out")}: {s.Guid}")] : []);

    /// <param name="Gid">The page's number in the address that a browser shows.</param>
    /// <param name="Guid">The page's own, whatever it is called.</param>
#pragma warning disable CS8981 // the file names it so
    public sealed record sheet(string Name, string Gid, bool Enabled, string Guid);
#pragma warning restore CS8981
}
