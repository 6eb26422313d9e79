namespace Fernhallow;

public enum FontStyle
{
    Normal,
    Bold,
    Italic,
    BoldAndItalic,
}

/// <summary>A heading above a field in an authoring tool.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class CustomHeaderAttribute(string text, float spacing, FontStyle style) : Attribute
{
    public readonly string text = text;
    public readonly float spacing = spacing;
    public readonly FontStyle style = style;

    public CustomHeaderAttribute(string text, FontStyle style) : this(text, 8, style) { }
}

/// <summary>Tells an authoring tool to offer the layers for this field.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class LayerAttribute : Attribute;

/// <summary>Tells an authoring tool to offer the sorting layers for this field.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class SortingLayerAttribute : Attribute;

/// <summary>Tells an authoring tool to offer a calendar for this field.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class DateAttribute : Attribute;

/// <summary>Marks a field that holds a member of an <see cref="Enumeration"/>.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class EnumerationAttribute : Attribute;

/// <summary>Marks a field with an enum value that is selected from a list.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class EnumPopupAttribute : Attribute;
