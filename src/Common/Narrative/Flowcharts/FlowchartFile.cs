using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Fernhallow;

/// <summary>
/// Flowcharts as they are written: variables with their kinds, and blocks with their commands in order. What can't be read is an error
/// with file and line.
/// </summary>
public static class FlowchartFile
{
    /// <summary>Under this path each flowchart is known by the name of its file.</summary>
    public const string Folder = "TarnelFlowcharts";

    private static readonly Dictionary<string, Type> _commands = new(StringComparer.Ordinal);

    private static readonly Dictionary<string, Func<ZeltVariable>> _kinds = new(StringComparer.Ordinal)
    {
        ["bool"] = static () => new FlowchartVariable<bool>(static () => false),
        ["int"] = static () => new FlowchartVariable<int>(static () => 0),
        ["float"] = static () => new FlowchartVariable<float>(static () => 0),
        ["text"] = static () => new FlowchartVariable<string>(static () => ""),
        ["date"] = static () => new FlowchartVariable<DateTime>(static () => default),
        ["object"] = static () => new FlowchartVariable<SceneObject?>(static () => null),
        ["characters"] = static () => new FlowchartVariable<List<ZeltCharacter>>(static () => []),
        ["values"] = static () => new FlowchartVariable<List<string>>(static () => []),
        ["events"] = static () => new FlowchartVariable<FlowchartEventHandler>(static () => new FlowchartEventHandler()),
    };

    [ThreadStatic]
    private static byte[]? _text; // of the file being read, to count its lines

    private static readonly JsonSerializerOptions _options = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { IgnoreComponentProperties } },
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        IncludeFields = true, // as in data assets
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        Converters = { new JsonStringEnumConverter(namingPolicy: null, allowIntegerValues: false), new FlowchartValueConverterFactory(),
            new CommandConverter(), new VariableConverter() },
    };

    /// <summary>Dialogues may use the commands of this assembly.</summary>
    public static void RegisterCommands(Assembly commands)
    {
        foreach (var command in commands.GetTypes().Where(static t => t.IsSubclassOf(typeof(Command)) && !t.IsAbstract))
            _commands[command.Name] = command;
    }

    /// <summary>Makes every file of a folder, and below it, known as a template.</summary>
    public static void Register(string folder)
    {
        foreach (var file in Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories))
        {
            var name = Path.GetFileNameWithoutExtension(file);
            byte[]? text = null;
            Resources.Register(
                new Template($"{Folder}/{name}", () => Compose(name, file, text ??= ContentFile.ReadJson(file))));
        }
    }

    /// <summary>A flowchart that can't be read is an error in the log, and an empty one.</summary>
    public static SceneObject Compose(string name, string file, byte[] text)
    {
        var flowchart = new ZeltFlowchart { LocalizationId = name };
        var made = new SceneObject(name) { Components = { flowchart } };
        try
        {
            _text = text;
            Fill(flowchart, JsonSerializer.Deserialize<FileContent>(text, _options) ?? new FileContent());
        }
        catch (JsonException fault)
        {
            var message = fault.Message;
            var end = message.IndexOf(" Path: ", StringComparison.Ordinal);
            Log.Error($"{SourceFile.Of(file)}({fault.LineNumber + 1}): {(end < 0 ? message : message[..end])}");
        }
        finally
        {
            _text = null;
        }
        return made;
    }

    private static void Fill(ZeltFlowchart flowchart, FileContent written)
    {
        foreach (var (key, variable) in written.Variables)
        {
            if (variable.Key.Length == 0) variable.Key = key;
            flowchart.Variables.Add(variable);
        }
        var id = 0;
        foreach (var (name, commands) in written.Blocks)
        {
            var block = new Block(flowchart, name);
            foreach (var command in commands)
            {
                (command.ParentBlock, command.ItemId) = (block, ++id);
                block.Commands.Add(command);
                flowchart.Owner.Components.Add(command);
            }
            flowchart.Blocks.Add(block);
        }
        foreach (var (number, part) in written.Flowcharts)
        {
            var below = new ZeltFlowchart { LocalizationId = flowchart.LocalizationId, parentFlowchart = flowchart };
            flowchart.Owner.Children.Add(new SceneObject(ZeltFlowchart.ChildName + number) { Components = { below } });
            flowchart.ChildFlowcharts.Add(below);
            Fill(below, part);
        }
    }

    /// <summary>What every component has is no matter of the file.</summary>
    private static void IgnoreComponentProperties(JsonTypeInfo info)
    {
        if (!info.Type.IsAssignableTo(typeof(Component))) return;
        for (var i = info.Properties.Count - 1; i >= 0; i--)
        {
            var property = info.Properties[i];
            if (property.Set == null || (property.AttributeProvider as MemberInfo)?.DeclaringType == typeof(Component))
                info.Properties.RemoveAt(i);
        }
    }

    private sealed class FileContent
    {
        public Dictionary<string, ZeltVariable> Variables { get; set; } = [];
        public Dictionary<string, List<Command>> Blocks { get; set; } = [];

        /// <summary>Parts that are begun by their numbers.</summary>
        public Dictionary<string, FileContent> Flowcharts { get; set; } = [];
    }

    /// <summary>A variable is its kind, or more about it.</summary>
    private sealed class VariableConverter : JsonConverter<ZeltVariable>
    {
        public override ZeltVariable Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            var parts = reader.TokenType == JsonTokenType.String
                ? new Dictionary<string, string> { ["type"] = reader.GetString()! }
                : JsonSerializer.Deserialize<Dictionary<string, string>>(ref reader, options)!;
            var kind = parts.GetValueOrDefault("type", "");
            if (!_kinds.TryGetValue(kind, out var make)) throw new JsonException($"there is no kind of variable \"{kind}\"");
            if (!Enum.TryParse<VariableScope>(parts.GetValueOrDefault("scope", nameof(VariableScope.Private)), out var scope))
                throw new JsonException($"there is no scope \"{parts["scope"]}\"");
            var variable = make();
            (variable.Key, variable.Scope) = (parts.GetValueOrDefault("key", ""), scope);
            if (parts.GetValueOrDefault("value", "") is { Length: > 0 } value && !variable.TryRead(value))
                throw new JsonException($"\"{value}\" is no value of the kind \"{kind}\"");
            return variable;
        }

        public override void Write(Utf8JsonWriter writer, ZeltVariable value, JsonSerializerOptions options) =>
            throw new NotSupportedException();
    }

    /// <summary>The member "do" comes first and names the command.</summary>
    private sealed class CommandConverter : JsonConverter<Command>
    {
        public override bool CanConvert(Type type) => type == typeof(Command);

        public override Command Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            var line = 1 + _text.AsSpan(0, (int)reader.TokenStartIndex).Count((byte)'\n');
            var ahead = reader;
            if (!ahead.Read() || !ahead.ValueTextEquals("do") || !ahead.Read() || ahead.GetString() is not { } name)
                throw new JsonException("\"do\" comes first in a command");
            if (name == "Wait") name = nameof(WaitSeconds); // the engine has the short name
            if (!_commands.TryGetValue(name, out var kind)) throw new JsonException($"there is no command \"{name}\"");
            try
            {
                var command = (Command)JsonSerializer.Deserialize(ref reader, kind, options)!;
                command.Line = line;
                return command;
            }
            catch (JsonException fault) when (fault.InnerException is not JsonException) // that is no JSON, and tells the file's own line
            {
                // Lines are counted from the command's first one.
                throw new JsonException(fault.Message, fault.Path, line - 1 + fault.LineNumber, fault.BytePositionInLine, fault);
            }
        }

        public override void Write(Utf8JsonWriter writer, Command value, JsonSerializerOptions options) =>
            throw new NotSupportedException();
    }
}
