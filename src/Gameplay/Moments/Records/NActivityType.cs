namespace Fernhallow;

/// <summary>Kind of an activity.</summary>
public sealed class NActivityType : Enumeration
{
    public static readonly NActivityType Basic = new(0, "Basic");
    public static readonly NActivityType Character = new(1, "Character");
    public static readonly NActivityType Actor = new(3, "Actor");
    public static readonly NActivityType Background = new(4, "Background");

    private NActivityType(int id, string name) : base(id, name) { }

    public override Type Type => typeof(NActivityType);
}

/// <summary>Links a kind of activity to the class of its data.</summary>
public sealed record NRequiredActivityInfo(Type SystemType, NActivityType ActivityType);
