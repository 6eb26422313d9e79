namespace Fernhallow;

/// <summary>Gives a label the font style of the selected language each time the label is enabled. Other code sets the text.</summary>
public sealed class LocalizeZeltTextFont : Component
{
    public Label? text { get; set; }

    public int MaterialId { get; set; }

    public void SetFont()
    {
        text ??= Owner.Get<Label>();
        if (text != null && Localization.Instance?.CurrentFontMaterial?.GetMaterial(MaterialId) is { } material)
            text.Style = material.Style;
    }

    protected override void OnEnabled() => SetFont();
}
