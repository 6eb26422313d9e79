namespace Fernhallow;

/// <summary>Shows the text of a key on a label. When the language changes, the text and its alignment are updated.</summary>
public abstract class LocalizedTextBase : Component, ILocalize
{
    /// <summary>The label that shows the text. If it is null, the label of this object is used.</summary>
    public Label? text { get; set; }

    /// <summary>Whether the label keeps its alignment in every language, as counters and prices do.</summary>
    public bool maintainTextAlignment { get; set; }

    public string key { get; set; } = "";

    /// <summary>Values for "{0}", "{1}" … in the text.</summary>
    public List<object> parameters { get; set; } = [];

    /// <summary>
    /// Index of a style in the <see cref="FontMaterialPack"/> of the language. If it is below 0, the label keeps its own style.
    /// </summary>
    public int MaterialId { get; set; } = -1;

    /// <summary>Replaces the key and its values, and shows the new text.</summary>
    public void Show(string newKey, params object[] values)
    {
        key = newKey;
        parameters = [.. values];
        if (Running) OnLocalize();
    }

    public virtual void OnLocalize()
    {
        if (key.Length == 0 || !Localization.HasInstance) return;
        var fallbackText = false;
        var value = parameters.Count > 0
            ? Localization.GetFormat(key, ref fallbackText, [.. parameters])
            : Localization.Get(key, ref fallbackText, false);
        text ??= Owner.Get<Label>();
        if (text == null) return;
        SetText(text, value, fallbackText);
        if (!maintainTextAlignment) UpdateAlignment(text, Localization.Instance.SelectedLanguageDirection);
    }

    public virtual void SetText(Label widget, string value, bool fallbackText)
    {
        var fonts = fallbackText ? Localization.Instance.FallbackFontMaterial : Localization.Instance.CurrentFontMaterial;
        if (MaterialId >= 0 && fonts?.GetMaterial(MaterialId) is { } material) widget.Style = material.Style;
        widget.Text = value;
    }

    public virtual void UpdateAlignment(Label widget, LanguageDirection direction)
    {
        if (IsOppositeDirection(widget.Align, direction)) widget.Align = Mirror(widget.Align);
    }

    public static bool IsOppositeDirection(TextAlign alignment, LanguageDirection direction) =>
        direction == LanguageDirection.RightToLeft ? IsAlignmentLeft(alignment) : IsAlignmentRight(alignment);

    public static bool IsAlignmentRight(TextAlign alignment) => alignment is TextAlign.TopRight or TextAlign.Right or TextAlign.BottomRight;

    public static bool IsAlignmentLeft(TextAlign alignment) => alignment is TextAlign.TopLeft or TextAlign.Left or TextAlign.BottomLeft;

    protected override void OnEnabled() => Localization.Instance?.AddOnLocalizeEvent(this);

    private static TextAlign Mirror(TextAlign alignment) => alignment switch
    {
        TextAlign.TopLeft => TextAlign.TopRight,
        TextAlign.Left => TextAlign.Right,
        TextAlign.BottomLeft => TextAlign.BottomRight,
        TextAlign.TopRight => TextAlign.TopLeft,
        TextAlign.Right => TextAlign.Left,
        TextAlign.BottomRight => TextAlign.BottomLeft,
        _ => alignment,
    };
}
