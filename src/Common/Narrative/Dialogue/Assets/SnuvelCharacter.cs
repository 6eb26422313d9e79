/*
 * Finds a portrait by the end of its name: the enum's member name is the suffix, so _Sad finds
 * "Scout_Sad".
 */
namespace Fernhallow;

/// <summary>A speaker of the village, with a portrait for each mood.</summary>
public sealed class SnuvelCharacter : ZeltCharacter
{
    public Portrait? GetPortraitBySuffix(PortraitSuffixes suffix) => suffix == PortraitSuffixes.None ? null
        : GetPortraitBySuffix(suffix.ToString());

    /// <summary>
    /// An empty suffix gives null silently, an unmatched one also logs an error. The first match in
    /// the list counts.
    /// </summary>
    public Portrait? GetPortraitBySuffix(string suffix)
    {
        if (suffix.Length == 0) return null;
        var found = Portraits.Find(p => p.Name.EndsWith(suffix, StringComparison.Ordinal));
        if (found == null) Log.Error("No portrait found with suffix " + suffix);
        return found;
    }
}
