namespace Fernhallow.Engine;

/// <summary>What may be typed into a field.</summary>
public enum TextInputKind
{
    Any,
    /// <summary>Digits, with a minus in front.</summary>
    Whole,
    /// <summary>Digits, a minus in front and one point.</summary>
    Decimal,
    /// <summary>Letters and digits.</summary>
    Letters,
    /// <summary>Letters, with a capital at the start of each word.</summary>
    Name,
    Email,
    /// <summary>Anything, shown as dots.</summary>
    Password,
}
