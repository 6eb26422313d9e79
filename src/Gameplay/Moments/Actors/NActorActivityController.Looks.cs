/*
 * Writes one VisualConfigurationChunkData onto the sprite that it names. Apply looks the name up
 * in Renderers by kind, and the flags in influence choose the setters that run for each kind.
 * Clothes go through ApplyCloth, where some flags take precedence over others. The setters write
 * directly to the renderer and its owner, so where two flags touch the same property, the later
 * call wins. Extra sprites are added as children at the end.
 */
namespace Fernhallow;

/// <summary>Applies looks to the sprites of an actor. Each method changes only what its name says.</summary>
public partial class NActorActivityController
{
    public void SetRenderer(SpriteRenderer part, VisualConfigurationChunkData look)
    {
        (part.Owner.Active, part.Sprite, part.Order) = (look.enabled, look.sprite, look.sortingOrder);
        // A look without a sprite empties the part but keeps its old tint.
        if (look.sprite != null) part.Tint = look.color.GetColor;
        SetRendererSkinOffset(part, look);
    }

    /// <summary>
    /// Keeps tint and sorting order, so it can be combined with HairColor, which supplies the tint.
    /// </summary>
    public void SetHairRenderer(SpriteRenderer part, VisualConfigurationChunkData look)
    {
        (part.Owner.Active, part.Sprite) = (look.enabled, look.sprite);
        SetRendererSkinOffset(part, look);
    }

    public void SetHairColorRenderer(SpriteRenderer part, VisualConfigurationChunkData look) => part.Tint = look.color.GetColor;

    /// <summary>
    /// Leaves sprite and position alone; these need SkinSprite and SkinMovable in addition.
    /// </summary>
    public void SetSkinRenderer(SpriteRenderer part, VisualConfigurationChunkData look) =>
        (part.Owner.Active, part.Tint) = (look.enabled, look.color.GetColor);

    /// <summary>
    /// Serves all kinds of parts, not only skin. The values replace the current ones instead of
    /// being added, so applying a look twice doesn't move the part further.
    /// </summary>
    public void SetRendererSkinOffset(SpriteRenderer part, VisualConfigurationChunkData look) =>
        (part.Owner.Position, part.Owner.Transform.Angle) = (look.positionOffSet, look.rotationOffset);

    /// <summary>
    /// A missing sprite clears the part here, whereas SetLayeredClothSprite keeps the old one.
    /// </summary>
    public void SetSkinSprite(SpriteRenderer part, VisualConfigurationChunkData look) => part.Sprite = look.sprite;

    /// <summary>Applies one layer of clothes. A layer without a sprite changes nothing.</summary>
    public virtual void SetLayeredCloth(SpriteRenderer part, VisualConfigurationChunkData look)
    {
        // Without this check SetRenderer would empty the layer and could also switch it on or off.
        if (look.sprite != null) SetRenderer(part, look);
    }

    /// <summary>Applies a hat. Only parts with "_hat_" in their name can have one.</summary>
    public virtual void SetHat(SpriteRenderer part, VisualConfigurationChunkData look)
    {
        if (!look.targetGameObjectName.Contains("_hat_", StringComparison.Ordinal)) return;
        // Set here because SetItem doesn't touch visibility.
        part.Owner.Active = look.enabled;
        SetItem(part, look);
    }

    public virtual void SetItem(SpriteRenderer part, VisualConfigurationChunkData look)
    {
        // Hats and items both pass through SetFaceDecoration, so an override of it changes them
        // too.
        SetFaceDecoration(part, look);
        part.Owner.Transform.Scale = look.localScale;
    }

    public virtual void SetFaceDecoration(SpriteRenderer part, VisualConfigurationChunkData look)
    {
        (part.Sprite, part.Order) = (look.sprite, look.sortingOrder);
        SetRendererSkinOffset(part, look);
    }

    public virtual void SetFaceDecoColor(SpriteRenderer part, VisualConfigurationChunkData look) => part.Tint = look.color.GetColor;

    /// <summary>Moves one layer of clothes. Does nothing if the look has no sprite for the layer.</summary>
    public virtual void SetLayeredClothPosition(SpriteRenderer part, VisualConfigurationChunkData look)
    {
        if (look.sprite != null) SetRendererSkinOffset(part, look);
    }

    /// <summary>Sets the sorting order of one layer of clothes. Does nothing if the look has no sprite for the layer.</summary>
    public virtual void SetLayeredClothSorting(SpriteRenderer part, VisualConfigurationChunkData look)
    {
        if (look.sprite != null) part.Order = look.sortingOrder;
    }

    /// <summary>Replaces the sprite of one layer of clothes. Does nothing if the look has no sprite for the layer.</summary>
    public virtual void SetLayeredClothSprite(SpriteRenderer part, VisualConfigurationChunkData look) =>
        part.Sprite = look.sprite ?? part.Sprite;

    /// <summary>
    /// Clears only the sprite; the part stays active and keeps its place and order.
    /// </summary>
    public virtual void ClothNaked(SpriteRenderer part) => part.Sprite = null;

    /// <summary>
    /// One name can occur in several kinds, because ActorRenderers puts a second sprite of the same
    /// name into the next matching kind. The kinds are therefore checked one after another, and an
    /// unknown name changes nothing.
    /// </summary>
    private void Apply(VisualConfigurationChunkData look, BodyConfigMask influence)
    {
        var name = look.targetGameObjectName;
        // Compares the whole value: Sprite alone (32) applies, but Sprite with Hair (33) doesn't.
        if (influence == BodyConfigMask.Sprite && Renderers.Sprite(name) is { } whole) SetRenderer(whole, look);
        if (Renderers.Hair(name) is { } hair)
        {
            When(BodyConfigMask.Hair, hair, SetRenderer);
            When(BodyConfigMask.HairWithoutColor, hair, SetHairRenderer);
            // Runs last, so that it sets the tint even where SetRenderer skipped it for lack of a
            // sprite.
            When(BodyConfigMask.HairColor, hair, SetHairColorRenderer);
        }
        if (Renderers.Skin(name) is { } skin)
        {
            When(BodyConfigMask.Skin, skin, SetSkinRenderer);
            When(BodyConfigMask.SkinMovable, skin, SetRendererSkinOffset);
            When(BodyConfigMask.SkinSprite, skin, SetSkinSprite);
        }
        if (Renderers.Item(name) is { } item) When(BodyConfigMask.Item, item, SetItem);
        // Clothes are considered only if no face decoration has this name.
        if (Renderers.FaceDeco(name) is { } deco)
        {
            When(BodyConfigMask.FaceDeco, deco, SetFaceDecoration);
            When(BodyConfigMask.FaceDecoColor, deco, SetFaceDecoColor);
        }
        else if (Renderers.Cloth(name) is { } cloth)
        {
            ApplyCloth(cloth, look, influence);
        }
        // Doesn't depend on influence. Each call adds new children, which stay until
        // ActorRenderers.Clean removes them.
        if (Renderers.Find(name) is { } parent) ActorRenderers.AddExtras(parent, look);

        void When(BodyConfigMask flag, SpriteRenderer part, Action<SpriteRenderer, VisualConfigurationChunkData> set)
        {
            if (influence.HasFlag(flag)) set(part, look);
        }
    }

    private void ApplyCloth(SpriteRenderer cloth, VisualConfigurationChunkData look, BodyConfigMask influence)
    {
        // ClothHat and Naked count only together with Cloth: 4 + 4096 sets a hat, 4096 alone does
        // nothing. If both are given, the hat wins, even where SetHat then rejects the name.
        if (influence.HasFlag(BodyConfigMask.Cloth))
        {
            if (influence.HasFlag(BodyConfigMask.ClothHat)) SetHat(cloth, look);
            else if (influence.HasFlag(BodyConfigMask.Naked)) ClothNaked(cloth);
            else SetRenderer(cloth, look);
        }
        else if (influence.HasFlag(BodyConfigMask.LayeredCloth))
        {
            // Already covers sprite, position and order, so the three flags below are ignored.
            SetLayeredCloth(cloth, look);
        }
        else
        {
            // These can be combined: 512 + 2048 moves and sorts the layer but keeps its sprite.
            if (influence.HasFlag(BodyConfigMask.ClothLayeredPositionOnly)) SetLayeredClothPosition(cloth, look);
            if (influence.HasFlag(BodyConfigMask.ClothLayeredSpriteOnly)) SetLayeredClothSprite(cloth, look);
            if (influence.HasFlag(BodyConfigMask.ClothLayeredSortingOnly)) SetLayeredClothSorting(cloth, look);
        }
    }
}
