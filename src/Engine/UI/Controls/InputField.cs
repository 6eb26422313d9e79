namespace Fernhallow.Engine;

/// <summary>What may be typed into a field.</summary>
public enum ContentKind
{
    Any,
    Whole,
    Decimal,
    Letters,
    Name,
    Email,
    Password,
}

/// <summary>A line of text to type. Shows it in its child "Label" and, while it is empty, its child "Placeholder".</summary>
public sealed class InputField() : ValueControl<string>("")
{
    public ContentKind Kind { get; set; }

    /// <summary>Longest text; 0 for any.</summary>
    public int CharacterLimit { get; set; }

    public bool MultiLine { get; set; }

    public bool ReadOnly { get; set; }

    public bool HasFocus { get; private set; }

    /// <summary>The field lost the focus, or Enter was pressed.</summary>
    public event Action<string>? EditEnded;

    public void Focus() => HasFocus = true;

    internal void EndEdit()
    {
        HasFocus = false;
        EditEnded.Raise(Value);
    }
}
