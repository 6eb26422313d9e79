/*
 * Shows a short text with an optional picture, lets it rise and fade, and gives the object back to
 * its pool. FadeText doesn't despawn, so DespawnParticle needs a call of its own, with poolKey set
 * before.
 */
using System.Globalization;

namespace Fernhallow.Presentation;

/// <summary>A pooled amount that rises and fades, such as "+5".</summary>
public sealed class ParticleUIText : Component
{
    public string poolKey { get; set; } = "";
    public Label? coinAmountText { get; set; }
    public Group? particleCanvasgroup { get; set; }
    public SceneObject? objectToDespawn { get; set; }
    public SceneObject? particleImage { get; set; }

    public void DespawnParticle() => PoolManager.Instance.GetPrefabPool(poolKey).Despawn(objectToDespawn ?? Owner);

    /// <summary>
    /// Passes on the picture's present state, so only the text changes.
    /// </summary>
    public void SetAmountText(int amount) => SetText(amount.ToString(CultureInfo.InvariantCulture), particleImage?.Active ?? false);

    public void SetText(string text, bool isImageActive)
    {
        if (coinAmountText != null) coinAmountText.Text = text;
        if (particleImage != null) particleImage.Active = isImageActive;
    }

    public void FadeText(float time)
    {
        Owner.Transform.MoveWorldTo(Owner.Transform.WorldPosition + new Vector2(0, 2), time).With(Ease.Linear);
        // A pooled object is used again, and would come back invisible if its opacity stayed 0.
        particleCanvasgroup?.FadeTo(0, time).With(Ease.Linear).OnComplete(() => particleCanvasgroup.Opacity = 1);
    }
}
