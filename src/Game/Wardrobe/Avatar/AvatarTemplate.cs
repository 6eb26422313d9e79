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
        },
    };
}
