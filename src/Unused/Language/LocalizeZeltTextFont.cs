namespace Fernhallow;

/// <summary>Gives a label the style of the language's font whenever it is enabled. The text itself comes from elsewhere.</summary>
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
