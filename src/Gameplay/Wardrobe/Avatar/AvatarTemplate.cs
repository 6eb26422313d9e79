namespace Fernhallow;

/// <summary>Builds the player's figure without clothes. The looks and clothes are applied later from the saved record.</summary>
internal static class AvatarTemplate
{
    internal static SceneObject Compose()
    {
        var halo = Glows.OnGround("fx-halo", Pond.Moon);
        halo.Position = new Vector2(0, 0.32f);
        var body = Body(new AvatarAnimatorController(), new AvatarMaterialController { Halo = halo }, new SortedByFoot(),
            new CharacterPlayAudioAnimation(), new Footsteps());
        var reach = new RectF(new Vector2(-0.2f, -0.04f), new Vector2(0.2f, 0.7f));
        var tap = new TapArea
        {
            Rect = reach,
            SpriteRenderers = () => body.GetBelow<SpriteRenderer>().Where(static s => s.SortingLayer != SceneryLayers.Ground),
        };
        return body.Holding(halo).With(tap);
    }

    /// <summary>
    /// Creates a copy of the player's figure for portraits. It has the current looks and clothes, but doesn't react to taps.
    /// </summary>
    internal static SceneObject Likeness() => Body(new AvatarLikeness());

    /// <summary>Creates the figure with all components that apply looks and clothes.</summary>
    internal static SceneObject Body(params Component[] further)
    {
        var body = new SceneObject("Avatar")
        {
            Components =
            {
                new Figure { Drawing = "figure-avatar" }, new AvatarLookController(), new CharacterClothesController(),
                new AvatarController(), new AvatarLookPart(), new AvatarHairColorUpdater(), new AvatarHairStyleUpdater(),
                new AvatarHairStyleUpdater { IsSubHair = true, SubHairIndex = 0 },
                new AvatarHairStyleUpdater { IsSubHair = true, SubHairIndex = 1 },
                new AvatarSkinColorUpdater { SkinColorType = SkinColorType.Body },
                new AvatarSkinColorUpdater { SkinColorType = SkinColorType.Mouth },
                new AvatarSkinColorUpdater { SkinColorType = SkinColorType.Nose },
            },
        };
        foreach (var part in further) body.Components.Add(part);
        return body;
    }
}
