namespace Fernhallow;

/// <summary>The extra columns of the text tables, such as "ActorID". They say who speaks a text, and in which mood.</summary>
public sealed class ParametersObject : DataAsset
{
    public List<ParameterObject> parameters { get; } = [];

    public List<string> keys { get; } = [];

    public ParameterObject? GetParameters(int index) => index >= 0 && index < parameters.Count ? parameters[index] : null;

    public string? GetParameter(int index, string key)
    {
        var column = keys.IndexOf(key);
        var cells = GetParameters(index)?.parameters;
        return cells != null && column >= 0 && column < cells.Count && cells[column].Length > 0 ? cells[column] : null;
    }

    public void AddHeaderParameters(IEnumerable<string> columns) => keys.AddRange(columns);

    public void AddParameters(IEnumerable<string> cells) => parameters.Add(new ParameterObject { parameters = [.. cells] });

    public void assignParameter(int index, string key, string parameter)
    {
        var column = keys.IndexOf(key);
        if (column < 0 || GetParameters(index) is not { } row) return;
        while (row.parameters.Count <= column) row.parameters.Add("");
        row.parameters[column] = parameter;
    }
}

/// <summary>Values of the extra columns for one key, in the order of the columns.</summary>
public sealed class ParameterObject
{
    public List<string> parameters = [];
}
