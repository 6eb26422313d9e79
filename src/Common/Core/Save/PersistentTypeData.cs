namespace Fernhallow;

/// <summary>The kinds of saved values and the program types behind them.</summary>
public static class PersistentTypeData
{
    public enum TypeData
    {
        Int = 0,
        Float = 1,
        String = 2,
        Bool = 3,
        DateTime = 4,
        Double = 5,
        /// <summary>A record, kept as JSON.</summary>
        Null = 99,
    }

    public static Type? GetTypeFromEnum(TypeData enumData) => enumData switch
    {
        TypeData.Int => typeof(int),
        TypeData.Float => typeof(float),
        TypeData.String or TypeData.Null => typeof(string),
        TypeData.Bool => typeof(bool),
        TypeData.DateTime => typeof(DateTime),
        TypeData.Double => typeof(double),
        _ => null,
    };

    /// <summary>Decided by the type alone.</summary>
    public static TypeData GetEnumFromType<T>(T? Data = default) => Of(typeof(T));

    internal static TypeData Of(Type type) =>
        type == typeof(int) ? TypeData.Int
        : type == typeof(float) ? TypeData.Float
        : type == typeof(string) ? TypeData.String
        : type == typeof(bool) ? TypeData.Bool
        : type == typeof(DateTime) ? TypeData.DateTime
        : type == typeof(double) ? TypeData.Double
        : TypeData.Null;
}

/// <summary>Which tool made a definition.</summary>
public enum VarOwner
{
    System,
    SaveManagerGUI,
    SaveManagerCode,
    InventoryManager,
    Tutorial,
    ActivitySystem,
}
