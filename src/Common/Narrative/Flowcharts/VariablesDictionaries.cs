namespace Fernhallow;

/// <summary>Named texts of a command, each written down or held by a variable.</summary>
public sealed class StringVariablesDictionary : Dictionary<string, FlowchartValue<string>>;

/// <summary>Named whole numbers of a command.</summary>
public sealed class IntVariablesDictionary : Dictionary<string, FlowchartValue<int>>;

/// <summary>Named numbers of a command.</summary>
public sealed class FloatVariablesDictionary : Dictionary<string, FlowchartValue<float>>;
