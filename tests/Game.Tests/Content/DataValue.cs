using System.Reflection;
using System.Text.Json;

namespace Fernhallow.Tests;

/// <summary>A text or number in content/data or in a dialogue, and the field that it fills.</summary>
/// <param name="Field">Type and name of the field, such as "StickerData.stickerID".</param>
/// <param name="Kind">Type of the value according to the field's <see cref="HoldsAttribute"/>, or null.</param>
/// <param name="Place">File and line.</param>
/// <param name="ObjectKey">Identifies the object: all its values have the same reference here.</param>
internal sealed record DataValue(string Field, string? Kind, string Text, bool IsNumber, string Place, object ObjectKey)
{
    private static readonly JsonReaderOptions _options = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// <summary>All values, except those of the developers' test data.</summary>
    internal static IReadOnlyList<DataValue> All => field ??= [.. ((string[])["data", "dialogues"])
        .SelectMany(static f => Directory.GetFiles(Path.Combine(GameContent.Folder, f), "*.json", SearchOption.AllDirectories))
        .Where(static f => Path.GetFileName(Path.GetDirectoryName(f)) != "Tests").Order(StringComparer.Ordinal)
        .SelectMany(static f => new JsonValueReader(f).Values)];

    private sealed class JsonValueReader
    {
        /// <summary>Ignores case, as dialogues write the names of members with a small first letter.</summary>
        private const BindingFlags MemberFlags = BindingFlags.Instance | BindingFlags.Public | BindingFlags.IgnoreCase;

        private static readonly Dictionary<string, Type> _types = GameSetup.Layers.Append(CodeText.UnusedAssembly)
            .SelectMany(static s => s.GetTypes())
            .Where(static t => t.IsSubclassOf(typeof(DataAsset)) || t.IsSubclassOf(typeof(Command)))
            .ToDictionary(static t => t == typeof(WaitSeconds) ? "Wait" : t.Name); // dialogues use these names for the commands

        private readonly string _file;
        private readonly byte[] _text;

        internal JsonValueReader(string file)
        {
            (_file, _text) = (file, ContentFile.ReadJson(file));
            var reader = new Utf8JsonReader(_text, _options);
            try
            {
                if (reader.Read()) Read(ref reader, null, null, "", this);
            }
            catch (JsonException)
            {
                // EveryFileLoads reports this error.
            }
        }

        internal List<DataValue> Values { get; } = [];

        private void Read(ref Utf8JsonReader reader, Type? type, string? kind, string name, object objectKey)
        {
            switch (reader.TokenType)
            {
                case JsonTokenType.StartObject:
                    objectKey = new object();
                    while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
                    {
                        var field = reader.GetString()!;
                        reader.Read();
                        if (field is "$type" or "do") type = _types.GetValueOrDefault(reader.GetString()!);
                        else if (type is { IsGenericType: true })
                        {
                            // The keys of a dictionary are names that the code uses.
                            if (type.GetGenericArguments()[0] == typeof(string)) Add(reader, name, "code", field, isNumber: false,
                                objectKey);
                            Read(ref reader, type.GetGenericArguments()[^1], kind, name, objectKey);
                        }
                        else
                        {
                            var member = type?.GetMember(field, MemberTypes.Property | MemberTypes.Field, MemberFlags).FirstOrDefault();
                            Read(ref reader, member is FieldInfo own ? own.FieldType : (member as PropertyInfo)?.PropertyType,
                                member?.GetCustomAttribute<HoldsAttribute>()?.Kind, $"{member?.DeclaringType!.Name}.{field}", objectKey);
                        }
                    }
                    break;
                case JsonTokenType.StartArray:
                    var element = type is { IsGenericType: true } ? type.GetGenericArguments()[0] : type?.GetElementType();
                    while (reader.Read() && reader.TokenType != JsonTokenType.EndArray) Read(ref reader, element, kind, name, objectKey);
                    break;
                case JsonTokenType.String or JsonTokenType.Number when type == typeof(string) || type?.IsPrimitive == true:
                    var isNumber = reader.TokenType == JsonTokenType.Number;
                    var text = isNumber ? System.Text.Encoding.UTF8.GetString(reader.ValueSpan) : reader.GetString()!;
                    Add(reader, name, kind, text, isNumber, objectKey);
                    break;
            }
        }

        private void Add(Utf8JsonReader reader, string name, string? kind, string text, bool isNumber, object objectKey)
        {
            var line = _text.AsSpan(0, (int)reader.TokenStartIndex).Count((byte)'\n') + 1;
            Values.Add(new DataValue(name, kind, text, isNumber, $"{SourceFile.Of(_file)}({line})", objectKey));
        }
    }
}
