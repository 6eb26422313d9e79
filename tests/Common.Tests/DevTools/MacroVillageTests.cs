/*
 * Records a macro in one village and plays it in another, then compares the results. TestVillage
 * wraps a running village with the macro tools: its Record methods press real buttons while the
 * recorder listens and return the macro's text, and Play() runs such a text to its end. The
 * villages differ in seed, so a macro must work without the same dice.
 */
namespace Fernhallow.Tests;

public class MacroVillageTests
{
    [Fact]
    public void A_recorded_purchase_places_the_same_house_when_the_macro_is_played()
    {
        string macro;
        (Vector3Int, int) before;
        // The first village is disposed of before the second starts, so that they never run at the
        // same time.
        using (var village = new TestVillage(seed: 5, 1920, 1080))
        {
            macro = village.RecordPurchase();
            before = village.HouseAndCoins;
        }
        // The smaller screen has the same proportions, so positions have to be scaled by two
        // thirds.
        using var other = new TestVillage(seed: 6, 1280, 720);
        other.Play(macro);
        Assert.Equal(before, other.HouseAndCoins);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_macro_types_its_text_into_a_field_that_the_window_has_focused(bool endsWithEnter)
    {
        string macro;
        using (var village = new TestVillage(seed: 5, 1920, 1080)) macro = village.RecordSecretWord(endsWithEnter);
        using var other = new TestVillage(seed: 6, 1920, 1080);
        var before = other.HouseAndCoins.Coins;
        other.Play(macro);
        var reward = TableFile.Read("secret-words").Single(static r => r.Text("word") == "acorn").Int("coins");
        // The macro is passed as the message, so a failure shows what was played.
        Assert.True(other.HouseAndCoins.Coins == before + reward, macro);
    }

    private sealed class TestVillage : VillageGame
    {
        internal TestVillage(int seed, int width, int height)
        {
            Screen.SetSize(width, height, 1);
            Money.AddCoins(100);
            Scenes.Add(ReplaySystemView.Compose());
            Scenes.Add(new SceneObject("services") { Components = { new HttpRequestCore() } });
            Game.Run(2);
            // Seeding comes last, so that dice rolled during the start don't shift the sequence.
            Dice.Seed(seed);
        }

        /// <summary>
        /// The position is the default one as long as there is no house.
        /// </summary>
        internal (Vector3Int At, int Coins) HouseAndCoins =>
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

        internal string RecordSecretWord(bool endsWithEnter)
        {
            WriteReplayInputs.Instance!.StartRecording();
            Game.Run(1.2f);
            Press(InGameUIController.Instance!.MenuButton!.Owner.Button());
            Press(Scenes.Find<MenuUI>()!.Entries.First(static e => e.Window == WindowIDs.SAFECODES_WINDOW_ID)
                .Cell.GetBelow<Button>().First());
            // No field is tapped before, because the window has already focused it. The macro
            // therefore has to bring its text to the focused field.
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
            // The recording also ran 8 seconds after its last press, which gives both villages
            // time to finish the purchase.
            Game.Run(8);
        }

        /// <summary>
        /// Taps the button's center on the screen, as a player would, and waits until windows have
        /// had time to open or close.
        /// </summary>
        private void Press(Button button)
        {
            var transform = button.Owner.Transform;
            Game.Tap(transform.ToScreen(transform.Bounds.Center));
            Game.Run(1.5f);
        }
    }
}
