using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Fernhallow;

/// <summary>Reads flowcharts from JSON files with variables and blocks of commands. Errors are logged with the file and the line.</summary>
public static class FlowchartFile
{
    /// <summary>Resource path of all flowcharts. Each flowchart has the name of its file there.</summary>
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
    private static byte[]? _text; // content of the file that is being read, needed to count lines

    private static readonly JsonSerializerOptions _options = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { IgnoreComponentProperties } },
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        IncludeFields = true, // as for data assets, so that both kinds of files can contain the same types
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        Converters = { new JsonStringEnumConverter(namingPolicy: null, allowIntegerValues: false), new FlowchartValueConverterFactory(),
            new CommandConverter(), new VariableConverter() },
    };

    /// <summary>Makes the commands of an assembly available to flowchart files.</summary>
    public static void RegisterCommands(Assembly commands)
    {
        foreach (var command in commands.GetTypes().Where(static t => t.IsSubclassOf(typeof(Command)) && !t.IsAbstract))
            _commands[command.Name] = command;
    }

    /// <summary>Registers every file in a folder and its subfolders as a template.</summary>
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

    /// <summary>
    /// Builds a flowchart from the content of its file. If the content can't be read, the error is logged, and the flowchart stays empty.
    /// </summary>
    public static SceneObject Compose(string name, string file, byte[] text)
    {
        var flowchart = new ZeltFlowchart { LocalizationId = name };
        var sceneObject = new SceneObject(name) { Components = { flowchart } };
        try
        {
            _text = text;
            Fill(flowchart, JsonSerializer.Deserialize<FileContent>(text, _options) ?? new FileContent());
        }
        catch (JsonException exception)
        {
            var message = exception.Message;
            var end = message.IndexOf(" Path: ", StringComparison.Ordinal);
            Log.Error($"{SourceFile.Of(file)}({exception.LineNumber + 1}): {(end < 0 ? message : message[..end])}");
        }
        finally
        {
            _text = null;
        }
        return sceneObject;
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

    /// <summary>Removes the properties that every component has, because flowchart files don't contain them.</summary>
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

        /// <summary>Flowcharts inside this one, by their numbers.</summary>
        public Dictionary<string, FileContent> Flowcharts { get; set; } = [];
    }

    /// <summary>Reads a variable, which is written as its type alone or as an object with more details.</summary>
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

    /// <summary>Reads a command. Its first member is "do", with the name of the command.</summary>
    private sealed class CommandConverter : JsonConverter<Command>
    {
        public override bool CanConvert(Type type) => type == typeof(Command);

        public override Command Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            var line = 1 + _text.AsSpan(0, (int)reader.TokenStartIndex).Count((byte)'\n');
            var ahead = reader;
            if (!ahead.Read() || !ahead.ValueTextEquals("do") || !ahead.Read() || ahead.GetString() is not { } name)
                throw new JsonException("a command must begin with \"do\"");
            if (name == "Wait") name = nameof(WaitSeconds); // the class has a longer name, because the engine already has a class Wait
            if (!_commands.TryGetValue(name, out var kind)) throw new JsonException($"there is no command \"{name}\"");
            try
            {
                var command = (Command)JsonSerializer.Deserialize(ref reader, kind, options)!;
                command.Line = line;
                return command;
            }
            // an inner JsonException means invalid JSON, and its line number is already that of the file
            catch (JsonException exception) when (exception.InnerException is not JsonException)
            {
                // The serializer counts lines from the start of the command. The error needs the line in the file.
                throw new JsonException(exception.Message, exception.Path, line - 1 + exception.LineNumber, exception.BytePositionInLine,
                    exception);
            }
        }

        public override void Write(Utf8JsonWriter writer, Command value, JsonSerializerOptions options) =>
            throw new NotSupportedException();
    }
}
