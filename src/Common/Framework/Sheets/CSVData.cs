namespace Fernhallow;

/// <summary>A table. The first line holds the types of the columns, the second one their names. A row can take several lines.</summary>
public sealed class CSVData
{
    /// <summary>Name of the key column, whose values identify the rows. Null if the table is a single row.</summary>
    public string? key { get; set; }

    /// <summary>Index of the key column, or -1 if there is none.</summary>
    public int keyIndex { get; set; } = -1;

    public string? keyType { get; set; }

    /// <summary>Types of all columns that have a type, the key column first.</summary>
    public List<string> parameterTypes { get; init; } = [];

    /// <summary>Names of the columns in <see cref="parameterTypes"/>, in the same order.</summary>
    public List<string> parameterNames { get; init; } = [];
    public List<CSVRowData> rows { get; init; } = [];
}

/// <summary>One row of a table: its values by column name.</summary>
public sealed class CSVRowData
{
    public List<CSVValueData> entries { get; init; } = [];

    /// <summary>Number of the line on which the row begins, counted from 1.</summary>
    public int Line { get; init; }

    /// <summary>Returns the first value of a column, or null.</summary>
    public string? FirstValue(string column) => entries.Find(e => e.key == column)?.values[0];
}

/// <summary>The cells of one column that belong to a row, without empty cells.</summary>
public sealed record CSVValueData(string key, string type, List<string> values);

/// <summary>A data asset that is filled from a table.</summary>
public abstract class CSVDataContainer : DataAsset
{
    /// <summary>Replaces all content with the content of the table.</summary>
    public abstract void SetData(CSVData csvData);
}
