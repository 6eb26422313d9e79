namespace Fernhallow.Tests;

public class MacroVillageTests
{
    [Fact]
    public void A_house_that_was_bought_and_placed_stands_there_again_when_the_macro_is_played()
    {
        string macro;
        (Vector3Int, int) before;
        using (var village = new Neighbourhood(luck: 5, 1920, 1080))
        {
            macro = village.RecordPurchase();
            before = village.House;
        }
        using var other = new Neighbourhood(luck: 6, 1280, 720);
        other.Play(macro);
        Assert.Equal(before, other.House);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_word_is_typed_again_where_the_window_itself_had_put_the_caret(bool endsWithEnter)
    {
        string macro;
        using (var village = new Neighbourhood(luck: 5, 1920, 1080)) macro = village.RecordWord(endsWithEnter);
        using var other = new Neighbourhood(luck: 6, 1920, 1080);
        var before = other.House.Coins;
        other.Play(macro);
        var given = TableFile.Read("secret-words").Single(static r => r.Text("word") == "acorn").Int("coins");
        Assert.True(other.House.Coins == before + given, macro);
    }

    private sealed class Neighbourhood : VillageGame
    {
        internal Neighbourhood(int luck, int width, int height)
        {
            Screen.SetSize(width, height, 1);
            Money.AddCoins(100);
            Scenes.Add(ReplaySystemView.Compose());
            Scenes.Add(new SceneObject("services") { Components = { new HttpRequestCore() } });
            Game.Run(2);
            Dice.Seed(luck);
        }

        internal (Vector3Int At, int Coins) House =>
            (MainScene.GetPlacedBuildingById("lumberjack.building", out var house) ? house!.CurrentCoord : default, Money.Coins);

        internal string RecordPurchase()
        {
            WriteReplayInputs.Instance!.StartRecording();
            Game.Run(1.2f);
            Press(Scenes.FindAll<Button>().First(static b => b.Owner.GetBelow<Label>().Any(static l => l.Text == "Store")));
            var store = (BuildingStoreUI)Menu.GetWindowByID(WindowIDs.BUILDING_STORE_WINDOW_ID)!;
            Press(store.BuyButtons.First(static b => b.BuildingData!.ID == "lumberjack.building")._BuyButton);
            Press(((PlacingBuildingUI)Menu.GetWindowByID(WindowIDs.PLACING_BUILDING_WINDOW_ID)!)._confirmButton);
            Game.Run(8);
            WriteReplayInputs.Instance.StopRecording();
            return SaveReplayInputs.Instance!.GetCurrentMacro();
        }

        internal string RecordWord(bool endsWithEnter)
        {
            WriteReplayInputs.Instance!.StartRecording();
            Game.Run(1.2f);
            Press(InGameUIController.Instance!.MenuButton!.Owner.Button());
            Press(Scenes.Find<MenuUI>()!.Entries.First(static e => e.Window == WindowIDs.SAFECODES_WINDOW_ID)
                .Cell.GetBelow<Button>().First());
            TextEntry.Type("acorn");
            if (endsWithEnter)
            {
                Keys.Down(Key.Enter);
                Keys.Up(Key.Enter);
            }
            else Press(Scenes.Find<SafeboxControllerUI>()!._acceptButton);
            WriteReplayInputs.Instance.StopRecording();
            return SaveReplayInputs.Instance!.GetCurrentMacro();
        }

        internal void Play(string macro)
        {
            ReadReplayInputs.Instance!.StartReadingFile(macro);
            Game.RunUntil(static () => !ReadReplayInputs.Instance!.IsReading);
            Game.Run(8);
        }

        private void Press(Button button)
        {
            var place = button.Owner.Transform;
            Game.Tap(place.ToScreen(place.Bounds.Center));
            Game.Run(1.5f);
        }
    }
}
