using Fernhallow.Visitors;

namespace Fernhallow.Wardrobe;

/// <summary>The player's own figure, undressed: looks and clothes come from the saved record.</summary>
internal static class AvatarTemplate
{
    internal static SceneObject Compose() => new("Avatar")
    {
        Components =
        {
            new Figure { Drawing = "figure-avatar" }, new AvatarLookController(), new CharacterClothesController(),
                new AvatarController(), new AvatarAnimatorController(), new AvatarMaterialController(), new SortedByFoot(),
                new CharacterPlayAudioAnimation(), new Footsteps(),
        },
    };

    /// <summary>The player's figure as it looks now, for a portrait: it neither waves nor stands in the village.</summary>
    internal static SceneObject Likeness() => new("Avatar")
    {
        Components =
        {
            new Figure { Drawing = "figure-avatar" }, new AvatarLookController(), new CharacterClothesController(), new AvatarController(),
            new AvatarLikeness(),
        },
    };
}
