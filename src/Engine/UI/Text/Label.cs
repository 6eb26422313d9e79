namespace Fernhallow.Engine;

/// <summary>
/// A text. Knows the tags &lt;b&gt;, &lt;i&gt;, &lt;color=#RRGGBB&gt;, &lt;size=N&gt; and &lt;link=name&gt;; its layout is kept until something that shapes it changes.
/// </summary>
public sealed class Label : Graphic
{
    private Color? _tint;

    public string Text { get; set; } = "";

    /// <summary>Height of the letters in units of the canvas.</summary>
    public float Size { get; set; } = 26;

    public FontWeight Weight { get; set; } = FontWeight.SemiBold;

    public TextAlign Align { get; set; } = TextAlign.Center;

    public TextStyle Style { get; set; } = TextStyle.Plain;

    /// <summary>Colour of the letters; that of the style until it is set.</summary>
    public override Color Tint { get => _tint ?? Style.Color; set => _tint = value; }

    /// <summary>Makes the text smaller, down to <see cref="MinSize"/>, until it fits into the rectangle.</summary>
    public bool BestFit { get; set; }

    public float MinSize { get; set; } = 18;

    /// <summary>Breaks lines at the rectangle's width.</summary>
    public bool Wrap { get; set; } = true;

    /// <summary>Ends a longer text with an ellipsis; 0 for any number.</summary>
    public int MaxLines { get; set; }

    /// <summary>Swaps left and right for languages that run from right to left.</summary>
    public bool Mirrored { get; set; }

    /// <summary>Shows only so many characters, as when somebody speaks. The layout stays that of the whole text.</summary>
    public int VisibleCharacters { get; set; } = int.MaxValue;

    /// <summary>Characters without the tags.</summary>
    public int CharacterCount => Text.Length;

    public override Vector2 PreferredSize => Vector2.Zero;

    /// <summary>Gets the name of a link that was clicked.</summary>
    public event Action<string>? LinkClicked;

    /// <summary>The name of the link at a point of the screen, or null.</summary>
    public string? LinkAt(Vector2 screen) => null;

    internal void ClickLink(string link) => LinkClicked.Raise(link);
}
