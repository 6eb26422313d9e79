/*
 * Lists speakers under their NameText instead of their file name, and leaves out those for which
 * KeyOf returns null.
 */
namespace Fernhallow;

public sealed class CharactersAssetRecord() : BaseAssetRecord<Character, ZeltCharacter>(CharactersFolder)
{
    public const string CharactersFolder = "TarnelCharacters";

    private static readonly ResetAtRestart _reset = new(static () => isRefreshed = false);
    /// <summary>
    /// The flag is static, so it belongs to no single record: while it is true, GetAssets doesn't
    /// fill a new instance either.
    /// </summary>
    private static bool isRefreshed;

    public static List<ZeltCharacter>? GetZeltAssets() => NarrativeAssets.Characters?.GetAssets().OfType<ZeltCharacter>().ToList();

    public static List<string>? GetAllKeys() => NarrativeAssets.Characters?.GetKeys();

    public List<string> GetKeys() => [.. GetAssets().Select(static c => c.NameText)];

    public override List<Character> GetAssets()
    {
        // Only the first call reads the folder; later calls return the registry as it stands, with
        // the entries added or removed since.
        if (!isRefreshed) Refresh();
        isRefreshed = true;
        return base.GetAssets();
    }

    /// <summary>Leaves out unfinished characters. Their names contain "TEMP".</summary>
    protected override string? KeyOf(Template template) =>
        template.Get<ZeltCharacter>()?.NameText is { } name && !name.Contains("TEMP", StringComparison.Ordinal) ? name : null;
}
