namespace Fernhallow;

/// <summary>The player's own figure, undressed: looks and clothes come from the saved record.</summary>
internal static class AvatarTemplate
{
    internal static SceneObject Compose()
    {
        var body = Body(new AvatarAnimatorController(), new AvatarMaterialController(), new SortedByFoot(),
            new CharacterPlayAudioAnimation(), new Footsteps());
        var reach = new RectF(new Vector2(-0.2f, -0.04f), new Vector2(0.2f, 0.7f));
        return body.With(new TapArea { Rect = reach, SpriteRenderers = () => body.GetBelow<SpriteRenderer>() });
    }

    /// <summary>The player's figure as it looks now, for a portrait: it neither waves nor stands in the village.</summary>
    internal static SceneObject Likeness() => Body(new AvatarLikeness());

    /// <summary>The bare figure, with all that can dress it.</summary>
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
