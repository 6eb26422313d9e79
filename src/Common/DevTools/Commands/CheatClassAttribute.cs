namespace Fernhallow;

/// <summary>Names a class of commands for testers.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class CheatClassAttribute(string guid, string description) : Attribute
{
    public string GUID => guid;
    public string Description => description;
}
