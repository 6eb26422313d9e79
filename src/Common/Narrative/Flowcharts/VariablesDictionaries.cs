namespace Fernhallow;

/// <summary>Text parameters of a command, by name. Each one is a literal or a variable.</summary>
public sealed class StringVariablesDictionary : Dictionary<string, FlowchartValue<string>>;

/// <summary>Parameters of a command that are whole numbers, by name.</summary>
public sealed class IntVariablesDictionary : Dictionary<string, FlowchartValue<int>>;

/// <summary>Parameters of a command that are decimal numbers, by name.</summary>
public sealed class FloatVariablesDictionary : Dictionary<string, FlowchartValue<float>>;
