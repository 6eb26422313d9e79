namespace Fernhallow;

/// <summary>The types of saved values, and the C# types that belong to them.</summary>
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
        /// <summary>Despite the name, this is the type of records. They are saved as JSON.</summary>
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

    /// <summary>Returns the type of saved values for a C# type. The parameter's value is ignored.</summary>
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

/// <summary>The tool that created the definition of a saved variable.</summary>
public enum VarOwner
{
    System,
    SaveManagerGUI,
    SaveManagerCode,
    InventoryManager,
    Tutorial,
    ActivitySystem,
}
