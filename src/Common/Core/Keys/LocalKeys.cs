using System.Reflection;
using System.Text.Json;

namespace Fernhallow;

/// <summary>
/// Real keys never lie in the repository. Whoever builds the game for players puts them into content/keys.local.json, which git ignores:
/// <c>{ "RuziDudaredov": { "Project_ID": "…" } }</c>.
/// </summary>
internal static class LocalKeys
{
    internal const string FileName = "keys.local.json";

    internal static void Apply(string folder)
    {
        var file = Path.Combine(folder, FileName);
        if (!File.Exists(file)) return;
        try
        {
            var classes = JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, string>>>(ContentFile.Read(file)) ?? [];
            foreach (var (name, keys) in classes)
            {
                var type = typeof(LocalKeys).Assembly.GetType(name.Length > 0 ? name + ".KeysFile" : "KeysFile");
                foreach (var (key, value) in keys)
                {
                    if (type?.GetField(key, BindingFlags.Public | BindingFlags.Static) is { } field) field.SetValue(null, value);
                    else Log.Error($"{SourceFile.Of(file)}: there is no key {name}.{key}");
                }
            }
        }
        catch (JsonException fault)
        {
            Log.Error($"{SourceFile.Of(file)}({fault.LineNumber + 1}): no list of keys"); // never the text itself: it holds secrets
        }
    }
}
