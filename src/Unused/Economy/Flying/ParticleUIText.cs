namespace Fernhallow;

/// <summary>Pooled text with an amount, such as "+5", that rises and fades out.</summary>
public sealed class ParticleUIText : Component
{
    private const float Rise = 2;
    private const float PixelsWithoutWorld = 80;

    public string poolKey { get; set; } = "";
    public Label? coinAmountText { get; set; }
    public Group? particleCanvasgroup { get; set; }
    public SceneObject? objectToDespawn { get; set; }
    public SceneObject? particleImage { get; set; }

    public void DespawnParticle() => PoolManager.Instance.GetPrefabPool(poolKey).Despawn(objectToDespawn ?? Owner);

    public void SetAmountText(int amount) => SetText(Numbers.Format(amount), particleImage?.Active ?? false);

    public void SetText(string text, bool isImageActive)
    {
        if (coinAmountText != null) coinAmountText.Text = text;
        if (particleImage != null) particleImage.Active = isImageActive;
    }

    /// <summary>Fades the text out while it rises by two units of the world, or by the same distance on the screen.</summary>
    public void FadeText(float time)
    {
        var isInWorld = Owner.GetAbove<Canvas>() is not { } canvas || (canvas.ParentCanvas ?? canvas).Mode != CanvasMode.Overlay;
        var unit = isInWorld ? 1 : Camera.Main?.WorldToPixels.M22 ?? PixelsWithoutWorld;
        Owner.Transform.MoveWorldTo(Owner.Transform.WorldPosition + new Vector2(0, Rise * unit), time).With(Ease.Linear);
        particleCanvasgroup?.FadeTo(0, time).With(Ease.Linear).OnComplete(() => particleCanvasgroup.Opacity = 1);
    }
}
