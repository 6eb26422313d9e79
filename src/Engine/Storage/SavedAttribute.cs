namespace Fernhallow.Engine;

/// <summary>Marks a private field that is saved with its record, under its own name.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SavedAttribute : Attribute;

/// <summary>Marks a public field that is not saved with its record.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class UnsavedAttribute : Attribute;
