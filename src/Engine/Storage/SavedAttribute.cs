namespace Fernhallow.Engine;

/// <summary>A private field that belongs into the saved record, under its own name.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SavedAttribute : Attribute;

/// <summary>A public field that does not belong into the saved record.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class UnsavedAttribute : Attribute;
