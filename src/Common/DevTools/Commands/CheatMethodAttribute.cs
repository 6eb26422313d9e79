namespace Fernhallow;

/// <summary>Names a command. It must be public and static.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class CheatMethodAttribute(string guid, string description, bool isInternal = false) : Attribute
{
    public string GUID => guid;
    public string Description => description;
    public bool IsInternal => isInternal;
}
