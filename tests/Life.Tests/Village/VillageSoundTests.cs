/*
 * Checks which sounds play in the village, and how loud they are. GiveSounds spawns the audio
 * components, and it has to run in each test before the first sound is expected. The tests then
 * act on the game and search Sounds.Playing for a clip by its name. Each of the two local Hear
 * functions first makes sure that the clip isn't already playing, so an earlier sound can't pass
 * for the new one.
 */
namespace Fernhallow.Tests;

public sealed class VillageSoundTests : VillageGame
{
    [Fact]
    public void A_workshop_is_heard_from_where_it_stands()
    {
        GiveSounds();
        Give("lumberjack.building");
        Game.Run(2);
        var workshop = Sounds.Playing.Single(static s => s.Clip!.Name == "Wood_Loop");
        Assert.Same(Camera.Main!.Owner, SoundListener.Current!.Owner);
        var lens = new Camera { LensSize = 2 };
        // This listener takes over from the one on the main camera, so the test can change its
        // place and its lens separately.
        var ears = Game.Spawn(new SceneObject("ears") { Components = { new SoundListener { Camera = lens } } });

        var place = workshop.Owner.Transform.WorldPosition;
        var near = LoudnessAt(place);
        var aside = LoudnessAt(place + new Vector2(2, 0));
        // The larger lens stays for the rest of the test: the same place gets quieter, and 6 units
        // aside nothing is left to hear.
        lens.LensSize = 5;
        var fromAbove = LoudnessAt(place);
        Assert.InRange(near, 0.1f, 1);
        Assert.InRange(aside, 0.01f, near * 0.8f);
        Assert.InRange(fromAbove, 0.01f, near * 0.8f);
        Assert.Equal(0, LoudnessAt(place + new Vector2(6, 0)));

        float LoudnessAt(Vector2 at)
        {
            // Loudness is only read after a step, because the listener's new place has to be taken
            // into account first.
            ears.Transform.WorldPosition = at;
            Game.Step();
            return workshop.Loudness;
        }
    }

    [Fact]
    public void Gifts_clothes_answers_and_speakers_have_sounds_of_their_own()
    {
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", new DailyRewardSaveData());
        // The reward data is stored before the restart and the audio objects are spawned after it,
        // so that both are there when the gift is claimed.
        Restart();
        GiveSounds();
        Hear("Gift_SFX_UI", static () => SnuvelDailyRewardManager.Instance.ClaimDailyReward(""));
        CharCustomizeController.Instance.OnAvatarTabSelected();
        var pants = ClothesInventoryController.Instance.ClothesDatabase.GetAllClothesByType(ClothesCategoryType.Pants_Clothes1).First();
        Hear("Dress_SFX_UI", () => CharCustomizeController.Instance.OnNewClothesSelected(pants));
        (string, string)[] voices = [("Maple", "LetterLow_SFX_UI"), ("Thimble", "Letter_SFX_UI"), ("Pip", "LetterHigh_SFX_UI")];
        foreach (var (speaker, sound) in voices)
        {
            var dialog = NarrativeAssets.GetSayDialogue("")!;
            dialog.SetCharacter(NarrativeAssets.GetCharacter(speaker));
            Hear(sound, () => dialog.Say("Who is there?", true, false, true, true, false, null, null));
        }
        MenuDialog.GetMenuDialog()!.AddOption("Me", interactable: true, hide: false, targetBlock: null);
        Hear("Answer_SFX_UI", static () => MenuDialog.GetMenuDialog()!.ShownOptions[0].Get<Button>()!.Click());

        void Hear(string sound, Action act)
        {
            Assert.DoesNotContain(Sounds.Playing, s => s.Clip!.Name == sound);
            act();
            // The clip may start some frames after the act, for example once a dialog begins to
            // write, so this waits with a limit of 3.
            Game.RunUntil(() => Sounds.Playing.Any(s => s.Clip!.Name == sound), 3);
        }
    }

    /// <summary>Among them two that had been forgotten, one that is no button, and one whose listeners were taken away.</summary>
    [Fact]
    public void Every_control_is_heard_once()
    {
        GiveSounds();
        Hear(Scenes.FindAll<Button>().First(static b => b.Owner.Name == "Counter").Click);
        Show<MenuWindow>(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID);
        Hear(Scenes.FindAll<Button>().First(static b => b.Owner.Name == "Hair" && b.IsInteractable).Click);
        Show<MenuWindow>("Privacy");
        Hear(Scenes.FindAll<Toggle>().First(static t => t.IsInteractable).Click);
        // With this age, SendEmail brings up an OutAppMessage, whose accept button is the last
        // control to be tested.
        Preferences.Set("PlayerAge", 9);
        new ContactHelp().SendEmail();
        Game.Run(0.3f);
        Hear(Scenes.Find<OutAppMessage>()!.acceptButton.Click);

        void Hear(Action press)
        {
            Game.RunUntil(static () => Heard() == 0);
            press();
            // No step runs between the press and the count, so the sound must start within the
            // click itself. A count of 2 would mean that a control is heard twice.
            Assert.Equal(1, Heard());
        }

        static int Heard() => Sounds.Playing.Count(static s => s.Clip!.Name.StartsWith("FX_Plop", StringComparison.Ordinal));
    }

    private void GiveSounds()
    {
        var sources = new AudioManager();
        var audio = new ToolAudioManager { _aManager = sources };
        Game.Spawn(new SceneObject("audio") { Components = { sources, audio, new Zelt() } });
        Game.Step();
    }
}
