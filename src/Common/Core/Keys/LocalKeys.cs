using System.Reflection;
using System.Text.Json;

namespace Fernhallow;

/// <summary>
/// Loads the real keys of the services, which are never stored in the repository. A build for players needs them in
/// content/keys.local.json, which git ignores: <c>{ "RuziDudaredov": { "Project_ID": "…" } }</c>.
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
        catch (JsonException exception)
        {
            // The message doesn't contain the text of the file, because the text holds secrets.
            Log.Error($"{SourceFile.Of(file)}({exception.LineNumber + 1}): the file isn't a valid list of keys");
        }
    }
}
