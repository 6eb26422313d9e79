/*
 * Drives the preview scene the way its user would: one half dresses an avatar, the other puts a
 * neighbour at a building. Both setups have to be registered before the scene is loaded, and the
 * two previews are then found in it by type. Loading calls build on each other, so their order
 * matters.
 */
namespace Fernhallow.Tests;

public sealed class PreviewTests
{
    [Fact]
    public void The_preview_scene_shows_any_look_and_a_neighbour_at_a_building()
    {
        using var game = new HeadlessGame();
        GameSetup.Register();
        UnusedSetup.Register();
        Scenes.Load(PreviewGallery.Name);
        game.Run(0.2f);
        var (avatar, neighbour) = (Scenes.Find<AvatarCharacterPreview>()!, Scenes.Find<CharacterBuildingPreview>()!);
        avatar.LoadLook("bob", "poppy", "honey");
        avatar.LoadClothing("denim", ClothesCategoryType.Pants_Clothes1);
        avatar.LoadClothing("stars", ClothesCategoryType.Eyes1);
        // Takes off the "stars" loaded just before, but leaves hair and trousers alone.
        avatar.ClearEyes();
        var figure = avatar.avatarCharacterGO!.Get<Figure>()!;
        Assert.Equal((true, true, false),
            (figure.IsWearing("hair-bob"), figure.IsWearing("clothes-pants-denim"), figure.IsWearing("eyes-stars")));
        avatar.LoadLook("bakery.building", "", ""); // a building instead of a hair style
        Assert.Null(avatar.loadedHairStyleData);

        neighbour.LoadCharacter("character.moss");
        neighbour.LoadClothing("knit");
        neighbour.LoadBuilding("bakery.building");
        // Replaces the bakery, so the parent holds a single building further down.
        neighbour.LoadBuilding("lumberjack.building");
        game.Run(0.3f);
        neighbour.PlayAnimation("Chop1");
        game.Run(0.3f);
        // The neighbour stands at the first spot of the building that was loaded last, and still
        // wears the shirt from before.
        Assert.Equal(neighbour.loadedActivityBuilding!.InteractingSpots[0].SpotPosition,
            neighbour.loadedCharacterGO!.Transform.WorldPosition);
        Assert.Single(neighbour.buildingParent.Children);
        Assert.True(neighbour.loadedCharacterGO.Part<Figure>().IsWearing("clothes-shirt-knit"));
        game.SaveScreenshot("previews");
        neighbour.ClearCharacter();
        Assert.Null(neighbour.loadedCharacterGO);
    }
}
