namespace Fernhallow;

/// <summary>Marks a method as a command for testers. The method must be public and static.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class CheatMethodAttribute(string guid, string description, bool isInternal = false) : Attribute
{
    public string GUID => guid;
    public string Description => description;
    public bool IsInternal => isInternal;
}
