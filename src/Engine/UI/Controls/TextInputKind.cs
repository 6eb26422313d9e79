namespace Fernhallow.Engine;

/// <summary>Kind of text that an <see cref="InputField"/> accepts.</summary>
public enum TextInputKind
{
    Any,
    /// <summary>Digits, with an optional minus sign in front.</summary>
    Whole,
    /// <summary>Digits, with an optional minus sign in front and one decimal point.</summary>
    Decimal,
    /// <summary>Letters and digits.</summary>
    Letters,
    /// <summary>Letters, with a capital letter at the start of each word.</summary>
    Name,
    Email,
    /// <summary>Any characters. They are shown as dots.</summary>
    Password,
}
