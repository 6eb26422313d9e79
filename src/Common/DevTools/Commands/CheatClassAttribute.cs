namespace Fernhallow;

/// <summary>Marks a class that contains commands for testers.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class CheatClassAttribute(string guid, string description) : Attribute
{
    public string GUID => guid;
    public string Description => description;
}
