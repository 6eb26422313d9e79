using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Fernhallow.Engine;

/// <summary>
/// Reads data assets from JSON files. The first property, "$type", names the type. Other assets, sprites and templates are named by their
/// paths. An unknown property is logged as an error with file and line, and the asset counts as missing.
/// </summary>
public static class JsonAssets
{
    internal const string TypeName = "$type";

    private static readonly HashSet<string> _loading = new(StringComparer.Ordinal);

    private static readonly JsonSerializerOptions _options = new()
    {
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { AssetReferences.AddConverters } },
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        IncludeFields = true,
        RespectNullableAnnotations = true,
        Converters = { new JsonStringEnumConverter(namingPolicy: null, allowIntegerValues: false), new EngineValueConverters() },
    };

    /// <summary>
    /// Registers all files of a folder and its subfolders as resources. Their names are the paths within the folder, without the extension.
    /// </summary>
    /// <param name="types">Assemblies that contain the types of the assets.</param>
    public static void Register(string folder, Assembly[] types)
    {
        if (!Directory.Exists(folder)) return;
        foreach (var file in Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories))
        {
            var path = Path.ChangeExtension(Path.GetRelativePath(folder, file), null).Replace('\\', '/');
            Resources.Register(path, () => Read(file, path, types));
        }
    }

    /// <summary>
    /// Prepares the JSON reader for assets of these types. Without this call, the first asset would take as long to read as a hundred
    /// others. Can be called on any thread.
    /// </summary>
    public static void Prepare(params ReadOnlySpan<Type> types)
    {
        JsonSerializer.Deserialize<Sample>("""{"Numbers":[0.5],"Text":"text"}""", _options);
        foreach (var type in types) _options.GetTypeInfo(type);
    }

    private static DataAsset? Read(string file, string path, Assembly[] types)
    {
        if (!_loading.Add(path))
        {
            Log.Error($"{SourceFile.Of(file)}(1): the asset refers to itself, directly or through other assets.");
            return null;
        }
        try
        {
            var text = ContentFile.ReadJson(file);
            var asset = (DataAsset)JsonSerializer.Deserialize(text, TypeOf(text, types), _options)!;
            asset.Name = path[(path.LastIndexOf('/') + 1)..];
            return asset;
        }
        catch (JsonException exception)
        {
            var message = exception.Message;
            var end = message.IndexOf(" Path: ", StringComparison.Ordinal);
            Log.Error($"{SourceFile.Of(file)}({exception.LineNumber + 1}): {(end < 0 ? message : message[..end])}");
            return null;
        }
        catch (Exception exception) when (exception is InvalidOperationException or NotSupportedException)
        {
            Log.Error($"{SourceFile.Of(file)}(1): its type can't be read: {exception.Message}");
            return null;
        }
        finally
        {
            _loading.Remove(path);
        }
    }

    /// <summary>
    /// Returns the type that a file names. Only this type is prepared then: preparing all possible types would take longer than reading the
    /// files.
    /// </summary>
    private static Type TypeOf(ReadOnlySpan<byte> text, Assembly[] types)
    {
        var reader = new Utf8JsonReader(
            text, new JsonReaderOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        if (!reader.Read() || !reader.Read() || reader.TokenType != JsonTokenType.PropertyName
            || !reader.ValueTextEquals(TypeName) || !reader.Read() || reader.TokenType != JsonTokenType.String)
        {
            throw new JsonException($"\"{TypeName}\" has to be the first property", null, 0, 0);
        }
        var name = reader.GetString();
        return types.SelectMany(static a => a.GetTypes())
            .FirstOrDefault(t => t.Name == name && t.IsSubclassOf(typeof(DataAsset)) && !t.IsAbstract)
            ?? throw new JsonException($"there is no data asset of the type \"{name}\"", null, 0, 0);
    }

    private sealed class Sample : DataAsset
    {
        public string Text { get; init; } = "";

        public List<float> Numbers { get; init; } = [];
    }
}
