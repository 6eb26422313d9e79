/*
 * Shows one star sign and keeps its texts in the current language. SetupConstellation stores the
 * sign, fills images and texts and registers the card with Localization, whose call to OnLocalize
 * then renews the texts alone.
 */
namespace Fernhallow;

/// <summary>Card that shows a star sign.</summary>
public sealed class ConstellationObjectUI : Component, ILocalize
{
    public required Label constellationTitle { get; init; }
    public required Label natureDescription { get; init; }
    public required Image constellationArt { get; init; }
    public required Image constellationEmoji { get; init; }
    public required Image constellationColor { get; init; }
    public required Image iconConstellation { get; init; }
    public required Image MaterialImage { get; init; }
    public required Label materialText { get; init; }
    public required Label elementText { get; init; }
    public required SceneObject CharacterIconContainer { get; init; }

    public ConstellationData? myData { get; private set; }

    /// <summary>
    /// May be called again to show another sign. With null it logs an error and leaves the card as
    /// it was.
    /// </summary>
    public void SetupConstellation(ConstellationData? data)
    {
        if (data == null)
        {
            Log.Error("❌ ConstellationData is null in ConstellationObjectUI!");
            return;
        }
        myData = data;
        UpdateAssets();
        UpdateTexts();
        // Removing the card before adding it keeps it registered once, however often it is set up.
        Localization.Instance.RemoveOnLocalizeEvent(this);
        Localization.Instance.AddOnLocalizeEvent(this);
    }

    public void UpdateAssets()
    {
        // Before the first setup there is no sign, and the card stays unchanged.
        if (myData is not { } data) return;
        constellationArt.Sprite = data.ConstellationArt;
        constellationEmoji.Sprite = data.IconEmoji;
        iconConstellation.Sprite = data.IconConstellation;
        MaterialImage.Sprite = data.MaterialIcon;
        constellationColor.Tint = data.ConstellationColor;
    }

    /// <summary>
    /// Looks the keys up anew at each call, which is what makes a change of language visible.
    /// </summary>
    public void UpdateTexts()
    {
        if (myData is not { } data) return;
        constellationTitle.Text = Localization.Get(data.NameKey);
        natureDescription.Text = Localization.Get(data.DescriptionKey);
        materialText.Text = Localization.Get(data.MaterialKey);
        elementText.Text = Localization.Get(data.ElementKey);
    }

    public void OnLocalize() => UpdateTexts();
}
