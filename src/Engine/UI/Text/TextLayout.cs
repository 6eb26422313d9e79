using System.Globalization;
using SkiaSharp;
using Topten.RichTextKit;

namespace Fernhallow.Engine;

/// <summary>All properties on which the layout of a text depends. Labels with equal properties can share a layout.</summary>
internal readonly record struct TextShape(
    string Text, float Size, FontWeight Weight, TextAlign Align, float Width, bool Wrap, int MaxLines, bool Mirrored, bool Plain = false);

/// <summary>
/// Layout of a text, with the position of each letter. It can be drawn any number of times. Lengths are in units of the canvas, with y
/// downwards.
/// </summary>
internal sealed class TextLayout
{
    private const float CapHeight = 0.714f; // height of the capital letters in the game's own font, as a fraction of the font size

    private const string Digits = "0123456789,.";
    private const int MaxCachedLength = 24;
    private const float LostWord = 0.4f; // fraction of the longest line, below which the last line looks too short
    private const int MaxCached = 300;

    private static readonly string[] _digits = [.. Digits.Select(static d => d.ToString())];

    /// <summary>Cached layouts of short texts, because the same numbers and names are shown again and again.</summary>
    private static readonly Dictionary<TextShape, TextLayout> _cached = [];
    private static readonly ResetAtRestart _reset = new(_cached.Clear);

    private static readonly SKPaint _paint = new() { IsAntialias = true, StrokeJoin = SKStrokeJoin.Round };

    private static readonly SKPaint _layer = new();

    private readonly TextBlock _block;
    private readonly List<(int From, int To, string Name)> _links = [];
    private readonly List<(int From, int To, Color Color)> _colors = [];
    private readonly List<Piece> _pieces;
    private readonly bool _isNumber;
    private int _shown = -1;
    private bool _isBalanced;

    internal TextLayout(in TextShape shape)
    {
        Shape = shape;
        _pieces = [];
        _block = new TextBlock { FontMapper = GameFont.Instance };
        _block.MaxWidth = shape.Wrap && shape.Width > 0 ? shape.Width : null;
        _block.MaxLines = shape.MaxLines > 0 ? shape.MaxLines : null;
        _block.Alignment = TextAlignment.Left;
        foreach (var span in shape.Plain ? [new TextSpan { Text = shape.Text }] : Markup.Read(shape.Text))
        {
            var from = _block.Length;
            _block.AddText(shape.Plain ? span.Text : KeepAddressesTogether(span.Text), StyleOf(span, shape));
            if (span.Color is { } color) _colors.Add((from, _block.Length, color));
            if (span.Link is { } link) _links.Add((from, _block.Length, link));
        }
        if (shape.Mirrored) _block.BaseDirection = TextDirection.RTL;
        _block.Layout();
        Size = new Vector2(_block.MeasuredWidth, _block.MeasuredHeight);
    }

    /// <summary>
    /// Creates the layout of a number from the layouts of its digits. A running counter shows another number in each frame, and a new
    /// layout for each of them would take longer than the rest of the frame.
    /// </summary>
    private TextLayout(in TextShape shape, TextLayout zero)
    {
        Shape = shape;
        _isNumber = true;
        _block = zero._block;
        _pieces = new List<Piece>(shape.Text.Length);
        var width = 0f;
        foreach (var digit in shape.Text)
        {
            var one = Digit(shape, digit);
            foreach (var piece in one._pieces) _pieces.Add(piece with { X = width });
            width += one.Size.X;
        }
        Size = new Vector2(width, zero.Size.Y);
        for (var i = 0; i < _pieces.Count; i++) _pieces[i] = _pieces[i] with { X = _pieces[i].X + Left };
    }

    /// <summary>Returns a layout that all labels with the same shape can share.</summary>
    internal static TextLayout Of(in TextShape shape)
    {
        if (shape is { Text.Length: > 1 and < 12, Plain: false, Mirrored: false, Align: not TextAlign.Justified }
            && shape.Text.AsSpan().IndexOfAnyExcept(Digits) < 0)
        {
            var number = new TextLayout(shape, Digit(shape, '0'));
            if (!shape.Wrap || shape.Width <= 0 || number.Size.X <= shape.Width) return number;
        }
        if (shape.Text.Length > MaxCachedLength) return new TextLayout(shape);
        if (_cached.TryGetValue(shape, out var cached)) return cached;
        if (_cached.Count == MaxCached) _cached.Clear();
        return _cached[shape] = new TextLayout(shape);
    }

    internal TextShape Shape { get; }

    internal Vector2 Size { get; }

    /// <summary>Position at which the widest line begins.</summary>
    internal float Left =>
        Shape.Width <= 0 ? 0 : (Shape.Width - Size.X) * (Shape.Mirrored ? 1 - AlignmentFactor(Shape.Align) : AlignmentFactor(Shape.Align));

    /// <summary>
    /// Visible height of the text, from the top of the capital letters in the first line to the baseline of the last line.
    /// </summary>
    internal (float Top, float Bottom) Body
    {
        get
        {
            if (_block.Lines.Count == 0) return (0, Size.Y);
            var (first, last) = (_block.Lines[0], _block.Lines[^1]);
            return (first.YCoord + first.BaseLine - CapHeight * Shape.Size, last.YCoord + last.BaseLine);
        }
    }

    /// <summary>Number of characters without the tags. A character outside of the basic Unicode plane counts as one.</summary>
    internal int Length => _isNumber ? _pieces.Count : _block.Length;

    /// <summary>
    /// Whether a part of the text is missing. The text block also reports this for a text that just fills its last line, which is wrong.
    /// </summary>
    internal bool Truncated => _block.Truncated && _block.Lines.Count > 0 && _block.Lines[^1].End < _block.Length;

    /// <summary>Whether a word was split because it is longer than a line.</summary>
    internal bool BreaksWord
    {
        get
        {
            for (var i = 0; i < _block.Lines.Count - 1; i++)
            {
                var end = _block.Lines[i].End;
                if (end > 0 && end < _block.Length && IsLetter(end - 1) && IsLetter(end)) return true;
            }
            return false;
        }
    }

    /// <summary>Draws the text with its top left corner at the origin of the canvas.</summary>
    /// <param name="visible">Number of characters that are drawn.</param>
    internal void Draw(SKCanvas canvas, TextStyle style, Color tint, float opacity, int visible = int.MaxValue)
    {
        Prepare(visible);
        var size = Shape.Size;
        var layered = (style.ShadowOffset != Vector2.Zero || style.OutlineWidth > 0) && tint.A * opacity < 1;
        if (layered)
        {
            // If the letters and the outline were transparent separately, the outline would be visible through the letters.
            _layer.Color = SKColors.White.WithAlpha((byte)(Math.Clamp(tint.A * opacity, 0, 1) * 255));
            var width = MathF.Max(Size.X, Shape.Width);
            canvas.SaveLayer(new SKRect(-size, -size, width + size, Size.Y + size), _layer);
            (tint, opacity) = (tint with { A = 1 }, 1);
        }
        if (style.ShadowOffset != Vector2.Zero)
        {
            var shadow = style.ShadowOffset * size;
            _paint.Style = SKPaintStyle.Fill;
            Draw(canvas, new Vector2(shadow.X, -shadow.Y), style.Shadow, opacity * tint.A, own: false);
        }
        if (style.OutlineWidth > 0)
        {
            _paint.Style = SKPaintStyle.Stroke;
            _paint.StrokeWidth = style.OutlineWidth * size;
            Draw(canvas, new Vector2(0, style.OutlineDrop * size), style.Outline, opacity * tint.A, own: false);
        }
        _paint.Style = SKPaintStyle.Fill;
        Draw(canvas, Vector2.Zero, tint, opacity, own: true);
        if (layered) canvas.Restore();
    }

    internal string? LinkAt(Vector2 point)
    {
        if (_links.Count == 0) return null;
        var hit = _block.HitTest(point.X - Indent(LineAt(point.Y)), point.Y).OverCodePointIndex;
        foreach (var (from, to, name) in _links)
        {
            if (hit >= from && hit < to) return name;
        }
        return null;
    }

    /// <summary>Returns the index of the character before which a caret at this point stands.</summary>
    internal int CharacterAt(Vector2 point) =>
        _block.CodePointToCharacterIndex(_block.HitTest(point.X - Indent(LineAt(point.Y)), point.Y).ClosestCodePointIndex);

    /// <summary>Returns the top and the height of the caret before a character.</summary>
    internal (Vector2 Top, float Height) CaretAt(int character)
    {
        var info = _block.GetCaretInfo(new CaretPosition(_block.CharacterToCodePointIndex(character)));
        var box = info.CaretRectangle;
        return (new Vector2(box.Left + Indent(Math.Max(0, info.LineIndex)), box.Top), box.Height);
    }

    /// <summary>Adds invisible characters to web addresses. Otherwise, they could be wrapped after every slash.</summary>
    private static string KeepAddressesTogether(string text) => !text.Contains("://", StringComparison.Ordinal) ? text
        : string.Join(' ', text.Split(' ').Select(static w => w.Contains("://", StringComparison.Ordinal) ? w.Replace("/", "/\u2060") : w));

    private static TextLayout Digit(in TextShape shape, char digit)
    {
        var one = Of(
            new TextShape(_digits[Digits.IndexOf(digit)], shape.Size, shape.Weight, TextAlign.TopLeft, 0, Wrap: false, 0, Mirrored: false));
        one.Prepare(int.MaxValue);
        return one;
    }

    private static Style StyleOf(TextSpan span, in TextShape shape) => new()
    {
        FontSize = span.Size ?? shape.Size,
        FontWeight = (int)(span.Bold && shape.Weight < FontWeight.ExtraBold
            ? shape.Weight == FontWeight.SemiBold ? FontWeight.Bold : FontWeight.ExtraBold : shape.Weight),
        FontItalic = span.Italic,
        Underline = span.Link == null ? UnderlineStyle.None : UnderlineStyle.Solid,
    };

    private void Draw(SKCanvas canvas, Vector2 position, Color color, float opacity, bool own)
    {
        for (var i = 0; i < _pieces.Count && !(_isNumber && i >= _shown); i++)
        {
            var piece = _pieces[i];
            var ink = own && piece.Color is { } set ? set.Fade(color.A) : color;
            _paint.Color = (SKColor)ink.Fade(opacity).Packed;
            if (piece.Letters != null) canvas.DrawText(piece.Letters, position.X + piece.X, position.Y, _paint);
            else canvas.DrawRect(piece.Line.Left + position.X, piece.Line.Top + position.Y, piece.Line.Width, piece.Line.Height, _paint);
        }
    }

    /// <summary>Combines all letters of one colour into a single piece.</summary>
    /// <param name="visible">Number of characters that are shown.</param>
    internal void Prepare(int visible)
    {
        visible = Math.Min(visible, Length);
        if (_shown == visible) return;
        _shown = visible;
        if (_isNumber) return;
        if (!_isBalanced) Balance();
        foreach (var piece in _pieces) piece.Letters?.Dispose();
        _pieces.Clear();
        var builders = new List<(Color? Color, SKTextBlobBuilder Letters)>();
        for (var i = 0; i < _block.Lines.Count; i++)
        {
            var indent = Indent(i);
            var gap = Gap(i);
            var gaps = 0;
            foreach (var run in _block.Lines[i].Runs)
            {
                if (run.Glyphs.Length == 0) continue;
                var color = ColorAt(run.Start);
                var (glyphs, points) = Letters(run, visible, indent, gap, ref gaps);
                if (glyphs.Count == 0) continue;
                var at = builders.FindIndex(b => b.Color == color);
                if (at < 0)
                {
                    at = builders.Count;
                    builders.Add((color, new SKTextBlobBuilder()));
                }
                using var font = new SKFont(run.Typeface, run.Style.FontSize)
                { Subpixel = true, Edging = SKFontEdging.Antialias, Hinting = SKFontHinting.None };
                builders[at].Letters.AddPositionedRun(glyphs.ToArray(), font, points.ToArray());
                if (run.Style.Underline == UnderlineStyle.None) continue;
                var below = _block.Lines[i].YCoord + _block.Lines[i].BaseLine + run.Style.FontSize * 0.12f;
                var left = points.Min(p => p.X);
                var right = visible >= run.End ? indent + run.XCoord + run.Width : points.Max(p => p.X);
                _pieces.Add(new Piece(color, null, SKRect.Create(left, below, Math.Max(0, right - left), run.Style.FontSize * 0.07f)));
            }
        }
        foreach (var (color, letters) in builders)
        {
            if (letters.Build() is { } built) _pieces.Add(new Piece(color, built, default));
            letters.Dispose();
        }
    }

    /// <summary>
    /// Distributes the words evenly if the last line would consist of a single word. This is done only when the text is drawn, and not for
    /// each font size that a label tries before.
    /// </summary>
    private void Balance()
    {
        _isBalanced = true;
        var lines = _block.Lines.Count;
        if (lines < 2 || _block.MaxWidth is not { } widest || Shape.Plain || _block.Truncated || BreaksWord) return;
        // In a centred text, two short words also look lost in the last line. In a text that is aligned to a side, they don't.
        var isLost = EndsWithOneWord || (AlignmentFactor(Shape.Align) == 0.5f && _block.Lines[^1].Width <= _block.MeasuredWidth * LostWord);
        if (!isLost || Shape.Align == TextAlign.Justified) return;
        var (tooNarrow, fits) = (widest / 2, widest);
        for (var step = 0; step < 5; step++)
        {
            var middle = (tooNarrow + fits) / 2;
            _block.MaxWidth = middle;
            if (_block.Lines.Count == lines && !BreaksWord) fits = middle;
            else tooNarrow = middle;
        }
        _block.MaxWidth = fits;
    }

    private bool EndsWithOneWord
    {
        get
        {
            var (start, end) = (_block.Lines[^1].Start, _block.Lines[^1].End);
            while (end > start && IsSpace(end - 1)) end--;
            for (var i = start; i < end; i++)
            {
                if (IsSpace(i)) return false;
            }
            return true;
        }
    }

    private (List<ushort> Glyphs, List<SKPoint> Points) Letters(FontRun run, int visible, float indent, float gap, ref int gaps)
    {
        var glyphs = new List<ushort>(run.Glyphs.Length);
        var points = new List<SKPoint>(run.Glyphs.Length);
        for (var g = 0; g < run.Glyphs.Length; g++)
        {
            var character = run.Clusters[g];
            // Line breaks are not drawn, because some fonts of the system show a box for them.
            if (character < visible && _block.CodePoints[character] is not ('\n' or 0x2029))
            {
                glyphs.Add(run.Glyphs[g]);
                points.Add(run.GlyphPositions[g] + new SKPoint(indent + gap * gaps, 0));
            }
            if (gap > 0 && IsSpace(character)) gaps++;
        }
        return (glyphs, points);
    }

    /// <summary>
    /// Returns the position at which a line begins. The text block itself is always aligned to the left, so that its width can be chosen
    /// later.
    /// </summary>
    private float Indent(int line)
    {
        if (_block.Lines.Count == 0) return 0;
        var room = (Shape.Width > 0 ? Shape.Width : Size.X) - _block.Lines[line].Width;
        var side = AlignmentFactor(Shape.Align);
        if (Shape.Mirrored) side = 1 - side;
        return room * side - Start(_block.Lines[line]);
    }

    /// <summary>Returns the additional width of each space in a justified line.</summary>
    private float Gap(int line)
    {
        if (Shape.Align != TextAlign.Justified || Shape.Mirrored || line == _block.Lines.Count - 1) return 0;
        var (start, end) = (_block.Lines[line].Start, _block.Lines[line].End);
        if (_block.CodePoints[end - 1] is '\n' or 0x2029) return 0;
        while (end > start && IsSpace(end - 1)) end--;
        var spaces = 0;
        for (var i = start; i < end; i++) spaces += IsSpace(i) ? 1 : 0;
        return spaces == 0 ? 0 : (Shape.Width - _block.Lines[line].Width) / spaces;
    }

    private static float Start(TextLine line)
    {
        var left = float.MaxValue;
        foreach (var run in line.Runs)
        {
            if (run.RunKind != FontRunKind.TrailingWhitespace) left = Math.Min(left, run.XCoord);
        }
        return left == float.MaxValue ? 0 : left;
    }

    private static float AlignmentFactor(TextAlign align) => align switch
    {
        TextAlign.Top or TextAlign.Center or TextAlign.Bottom => 0.5f,
        TextAlign.TopRight or TextAlign.Right or TextAlign.BottomRight => 1,
        _ => 0,
    };

    private int LineAt(float y)
    {
        for (var i = 0; i < _block.Lines.Count; i++)
        {
            if (y < _block.Lines[i].YCoord + _block.Lines[i].Height) return i;
        }
        return Math.Max(0, _block.Lines.Count - 1);
    }

    private Color? ColorAt(int character)
    {
        foreach (var (from, to, color) in _colors)
        {
            if (character >= from && character < to) return color;
        }
        return null;
    }

    private bool IsSpace(int character) => _block.CodePoints[character] is ' ' or '\u00a0' or '\n' or '\t';

    private bool IsLetter(int character)
    {
        // Letters of scripts without spaces don't count, because a line may end between any two of them.
        var letter = _block.CodePoints[character];
        return letter < 0x2E80
            && CharUnicodeInfo.GetUnicodeCategory(letter) is <= UnicodeCategory.OtherLetter or UnicodeCategory.DecimalDigitNumber;
    }

    private readonly record struct Piece(Color? Color, SKTextBlob? Letters, SKRect Line, float X = 0);
}
