/*
 * Checks which clips the village plays, how loud they are and when they stop, by looking at
 * Sounds.Playing between frames. Each test calls AddAudio before it triggers a sound, and after a
 * restart if it makes one. Local helpers then cause one sound, wait until a clip with the expected
 * name plays, and return or record it. Clips are told apart by parts of their names. Which clip
 * plays can depend on how much time has passed since earlier sounds or taps, so the waits belong
 * to what is tested.
 */
namespace Fernhallow.Tests;

public sealed class VillageSoundTests : VillageGame
{
    [Fact]
    public void A_workshop_is_quieter_from_a_distance_and_when_the_camera_zooms_out()
    {
        AddAudio();
        PlaceBuilding("lumberjack.building");
        Game.Run(2);
        var workshop = Sounds.Playing.Single(static s => s.Clip!.Name == "Wood_Loop");
        Assert.Same(Camera.Main!.Owner, SoundListener.Current!.Owner);
        var camera = new Camera { OrthographicSize = 2 };
        // This listener takes over from the one on the main camera, so that the test can change
        // position and zoom without moving the game's own camera.
        var listener = Game.Spawn(new SceneObject("ears") { Components = { new SoundListener { Camera = camera } } });

        var place = workshop.Owner.Transform.WorldPosition;
        var near = LoudnessAt(place);
        var aside = LoudnessAt(place + new Vector2(2, 0));
        camera.OrthographicSize = 5;
        var fromAbove = LoudnessAt(place);
        Assert.InRange(near, 0.1f, 1);
        // Two units aside, or a zoom from 2 to 5, must each take away at least a fifth: if near is
        // 0.5, the limit is 0.4. The lower bound makes sure that the workshop can still be heard,
        // while six units away it must be silent.
        Assert.InRange(aside, 0.01f, near * 0.8f);
        Assert.InRange(fromAbove, 0.01f, near * 0.8f);
        Assert.Equal(0, LoudnessAt(place + new Vector2(6, 0)));

        float LoudnessAt(Vector2 at)
        {
            listener.Transform.WorldPosition = at;
            // The loudness follows the new position only after a frame.
            Game.Step();
            return workshop.Loudness;
        }
    }

    [Fact]
    public void Gifts_and_clothes_and_answers_and_speakers_have_their_own_sounds()
    {
        // The fresh reward data is saved before the restart, so that the restarted game begins
        // with it and has a gift to claim.
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", new DailyRewardSaveData());
        Restart();
        AddAudio();
        Hear("Gift_SFX_UI", static () => SnuvelDailyRewardManager.Instance.ClaimDailyReward(""));
        CharCustomizeController.Instance.OnAvatarTabSelected();
        var pants = ClothesInventoryController.Instance.ClothesDatabase.GetAllClothesByType(ClothesCategoryType.Pants_Clothes1).First();
        Hear("Dress_SFX_UI", () => CharCustomizeController.Instance.OnNewClothesSelected(pants));
        (string, string)[] voices = [("Willow", "Voice_Round"), ("Clover", "Voice_Dry"), ("Pip", "Voice_Breathy")];
        foreach (var (speaker, sound) in voices)
        {
            var dialog = NarrativeAssets.GetSayDialogue("")!;
            dialog.SetCharacter(NarrativeAssets.GetCharacter(speaker));
            Hear(sound, () => dialog.Say("Who is there?", true, false, true, true, false, null, null));
        }
        MenuDialog.GetMenuDialog()!.AddOption("Me", interactable: true, hide: false, targetBlock: null);
        Hear("Answer_SFX_UI", static () => MenuDialog.GetMenuDialog()!.ShownOptions[0].Get<Button>()!.Click());

        // The clip must not be playing beforehand, or the leftover of an earlier sound would pass
        // for the new one.
        void Hear(string sound, Action action)
        {
            Assert.DoesNotContain(Sounds.Playing, s => s.Clip!.Name == sound);
            action();
            Game.RunUntil(() => Sounds.Playing.Any(s => s.Clip!.Name == sound), 3);
        }
    }

    [Fact]
    public void During_quick_sales_only_the_first_sound_is_melodic_and_the_others_get_quieter()
    {
        AddAudio();
        var first = Sell();
        Assert.StartsWith("Sale_SFX_UI", first.Clip!.Name);
        var loudness = PeakLoudness(first);
        // ToArray makes the five sales here, one after another. Without it, each assertion below
        // would enumerate the query again and sell five more times.
        var knocks = Enumerable.Range(0, 5).Select(_ => Sell()).Select(static s => (s.Clip!.Name, s.Volume, Loudness: PeakLoudness(s)))
            .ToArray();
        Assert.All(knocks, k => Assert.StartsWith("SaleAgain_SFX_UI", k.Name));
        // Five knocks must use two to four different clips, so the clip varies but at least one
        // comes back.
        Assert.InRange(knocks.DistinctBy(static k => k.Name).Count(), 2, 4);
        // All volumes differ, and sorting them in descending order changes nothing, so each knock
        // is quieter than the one before.
        Assert.Equal(knocks.Length, knocks.Select(static k => k.Volume).Distinct().Count());
        Assert.Equal(knocks.OrderByDescending(static k => k.Volume), knocks);
        // the knocks are at least 3 dB quieter than the sound of the first sale
        Assert.All(knocks, k => Assert.InRange(k.Loudness, 0.01, loudness * 0.7));
        // After ten seconds without a sale, the next one counts as a first sale again.
        Game.Run(10);
        Assert.StartsWith("Sale_SFX_UI", Sell().Clip!.Name);

        SoundSource Sell()
        {
            CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
            Game.RunUntil(static () => Scenes.FindAll<ResourceBarObjectUI>().Any(static c => !c.Clicked));
            // A card that has just arrived only wiggles when tapped, so the sale has to wait.
            Game.Run(0.6f);
            var card = Scenes.FindAll<ResourceBarObjectUI>().First(static c => !c.Clicked).Owner.Transform;
            Game.Tap(card.ToScreen(card.Bounds.Center));
            Game.Run(0.1f);
            // The prefix matches both "Sale_" and "SaleAgain_". Last takes the newest entry, as
            // the sound of an earlier sale may still be playing.
            return Sounds.Playing.Last(static s => s.Clip!.Name.StartsWith("Sale", StringComparison.Ordinal));
        }

        // Loudness of the loudest 50 milliseconds, as a knock isn't any longer.
        static double PeakLoudness(SoundSource source) => source.Volume * source.Clip!.ReadAll().Chunk(source.Clip.Rate / 10)
            .Max(static part => Math.Sqrt(part.Average(static s => s * s)));
    }

    [Fact]
    public void Every_tap_has_a_sound_but_at_most_eight_sounds_in_a_minute_are_melodic()
    {
        AddAudio();
        PlaceBuilding("lumberjack.building");
        // Pays for all the upgrades below, so that no tap fails for lack of coins.
        Money.AddCoins(10_000_000);
        Game.Run(60); // waits until the sound of the new building no longer counts towards the limit of sounds in a minute
        var (startTime, playedSounds) = (Time.RealSeconds, new List<string>());
        for (var i = 0; i < 10; i++)
        {
            Hear("Upgrade_", static () => Scenes.Find<ResourceUpgradeButton>()!._ButtonObject);
            CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
            Game.RunUntil(static () => Scenes.FindAll<ResourceBarObjectUI>().Any(static c => !c.Clicked));
            Game.Run(0.6f);
            Hear("Sale", static () => Scenes.FindAll<ResourceBarObjectUI>().First(static c => !c.Clicked).Owner);
            // Gems come only in rounds 0, 3, 6 and 9.
            if (i % 3 > 0) continue;
            Rewards.Give(Reward.Gems(1), new Vector2(0.5f, 0.5f));
            Wait("Gem_");
        }
        // All sounds have to fall within one minute, or the limit wouldn't apply to them together.
        Assert.InRange(Time.RealSeconds - startTime, 20, 60);
        // Ten upgrades, ten sales and four gems.
        Assert.Equal(24, playedSounds.Count);
        Assert.InRange(playedSounds.Count(static h =>
            !h.StartsWith("Knock_", StringComparison.Ordinal) && !h.StartsWith("SaleAgain_", StringComparison.Ordinal)), 6, 8);
        // After a quiet minute the limit is free again, so the upgrade must have its melodic clip
        // and not a knock.
        Game.Run(60);
        Hear("Upgrade_", static () => Scenes.Find<ResourceUpgradeButton>()!._ButtonObject);
        Assert.StartsWith("Upgrade_", playedSounds[^1]);

        // The target is looked up at the time of the tap, as each sale has a new card.
        void Hear(string sound, Func<SceneObject> find)
        {
            var place = find().Transform;
            Game.Tap(place.ToScreen(place.Bounds.Center));
            Wait(sound);
        }

        void Wait(string sound)
        {
            Game.RunUntil(() => Began(sound).Any(), 5);
            // Single fails if two matching sounds begin together, so a doubled sound is found too.
            playedSounds.Add(Began(sound).Single().Clip!.Name);
            // Lets the sound grow older than the 0.1 seconds that Began accepts, so that the next
            // Wait can't count it again.
            Game.Run(0.2f);
        }

        // Accepts only sounds that have just begun and are audible. It searches within the name
        // because the knock variants carry their prefix in front: a name that starts with "Knock_"
        // must still contain "Upgrade_" to be found.
        static IEnumerable<SoundSource> Began(string sound) =>
            Sounds.Playing.Where(s =>
            s.PlaybackTime < 0.1f && s.Loudness > 0.02f && s.Clip!.Name.Contains(sound, StringComparison.Ordinal));
    }

    /// <summary>Gems that come without a tap, such as those of a rested neighbour, are quieter.</summary>
    [Fact]
    public void A_gem_has_its_own_sound_after_a_tap_and_otherwise_sounds_like_a_coin()
    {
        AddAudio();
        // One second after a tap the gems still count as its result and get their own clip; after
        // 17 seconds they don't. The long pause also gives the first clip time to end, as Heard
        // must find a single one.
        foreach (var (pause, sound) in new[] { (1, "Gem_SFX_UI"), (17, "Coin_SFX_UI") })
        {
            Game.Tap(new Vector2(700, 1000));
            Game.Run(pause);
            Rewards.Give(Reward.Gems(1), new Vector2(0.5f, 0.5f));
            Game.RunUntil(static () => Heard().Any(), 5);
            Assert.StartsWith(sound, Heard().Single());
        }

        static IEnumerable<string> Heard() => Sounds.Playing.Select(static s => s.Clip!.Name)
            .Where(static n => n.Contains("Gem_", StringComparison.Ordinal) || n.Contains("Coin_", StringComparison.Ordinal));
    }

    [Fact]
    public void Each_spoken_word_has_a_sound_that_stops_with_the_line()
    {
        AddAudio();
        var umber = Hear("Umber", "The river is low this year. Will you come tomorrow?");
        var crumb = Hear("Crumb", "The river is low this year. Will you come tomorrow?");
        // Compares the last two words, so the line has to be spoken to its end within the time
        // that Hear listens.
        Assert.True(umber[^1].Pitch > umber[^2].Pitch, "the last word of a question must be higher");
        Assert.True(crumb.Average(static w => w.Pitch) > umber.Average(static w => w.Pitch) * 2);
        // Both say the same line, so fewer words from Umber in the same time mean slower speech.
        Assert.InRange(umber.Count, 3, crumb.Count - 1); // Umber speaks slowly
        foreach (var (word, next) in crumb.Zip(crumb.Skip(1))) Assert.InRange(next.At - word.At, 0.18, 3);
        // the narrator has the sound of a pencil, once for each sentence
        Assert.Equal(2, Hear(ZeltSay.Narrator, "The river is low this year. Nobody knows why.").Count);

        // The music is still lowered just after a line, and is back at full level after the five
        // seconds at the end.
        Assert.Equal(0.63f, SoundGroup.Music.Ducking);
        // The tap at 0.3 seconds comes during the first word, and no other word may begin after
        // it.
        Assert.Single(Hear("Umber", "The river is low this year. Will you come tomorrow?", tapAfter: 0.3f));
        var closed = NarrativeAssets.GetSayDialogue("")!;
        closed.Say("The river is low this year. Will you come tomorrow?", true, true, true, true, false, null, null);
        Game.RunUntil(IsVoicePlaying, 2);
        // No frame runs between this and the assertion, so closing the dialogue must silence the
        // voice at once.
        closed.Owner.Active = false;
        Assert.False(IsVoicePlaying(), "a voice is still playing after the dialogue was closed");
        Game.Run(5);
        Assert.Equal(1, SoundGroup.Music.Ducking);

        // Speaks a line for 2.5 seconds and returns the start time and pitch of each word. The
        // default of tapAfter lies beyond the loop, so by default nothing interrupts the line.
        List<(double At, float Pitch)> Hear(string speaker, string line, float tapAfter = 100)
        {
            var dialog = NarrativeAssets.GetSayDialogue("")!;
            dialog.SetCharacter(NarrativeAssets.GetCharacter(speaker));
            dialog.Say(line, true, true, true, true, false, null, null);
            var (words, last) = (new List<(double, float)>(), float.PositiveInfinity);
            for (var seconds = 0f; seconds < 2.5f; seconds += 1 / 60f)
            {
                Game.Step();
                // SingleOrDefault throws if two voices overlap.
                var voice = Sounds.Playing.SingleOrDefault(static s => s.Clip!.Name.StartsWith("Voice_", StringComparison.Ordinal));
                // A playback time below that of the last frame means that a new word has begun:
                // 0.20 then 0.02 adds a word, 0.02 then 0.04 doesn't. After silence, last is
                // infinite, so any voice counts as new. Without a voice the comparison with null
                // is false.
                if (voice?.PlaybackTime < last) words.Add((Time.RealSeconds, voice.Pitch));
                last = voice?.PlaybackTime ?? float.PositiveInfinity;
                if (seconds < tapAfter) continue;
                // Skips ahead only while the writer is still busy, as a call during the wait for
                // input would leave the finished line.
                if (dialog.Writer is { IsWaitingForInput: false }) dialog.Writer.OnNextLineEvent();
                Game.Step();
                Assert.False(IsVoicePlaying());
            }
            dialog.Writer.OnNextLineEvent();
            Game.Step();
            return words;
        }

        static bool IsVoicePlaying() => Sounds.Playing.Any(static s => s.Clip!.Name.StartsWith("Voice_", StringComparison.Ordinal));
    }

    /// <summary>
    /// Tests controls that once had no sound or two: a counter, a tab, a switch and a button whose listeners are replaced.
    /// </summary>
    [Fact]
    public void A_tap_on_a_control_plays_exactly_one_sound()
    {
        AddAudio();
        Hear(Scenes.FindAll<Button>().First(static b => b.Owner.Name == "Counter").Click);
        Show<MenuWindow>(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID);
        Hear(Scenes.FindAll<Button>().First(static b => b.Owner.Name == "Hair" && b.IsInteractable).Click);
        Show<MenuWindow>("Privacy");
        Hear(Scenes.FindAll<Toggle>().First(static t => t.IsInteractable).Click);
        Preferences.Set("PlayerAge", 9);
        new ContactHelp().SendEmail();
        Game.Run(0.3f);
        Hear(Scenes.Find<OutAppMessage>()!.acceptButton.Click);

        // Waits for silence, then counts right after the press without running a frame. The sound
        // must therefore start within the click itself, and both a missing and a doubled one fail.
        void Hear(Action press)
        {
            Game.RunUntil(static () => Heard() == 0);
            press();
            Assert.Equal(1, Heard());
        }

        static int Heard() => Sounds.Playing.Count(static s => s.Clip!.Name.StartsWith("FX_Plop", StringComparison.Ordinal));
    }

    /// <summary>
    /// Adds the sound components to the running game. The tool manager gets its AudioManager before
    /// the spawn, and the frame at the end lets the new components run once before a test relies on
    /// them.
    /// </summary>
    private void AddAudio()
    {
        var sources = new AudioManager();
        var audio = new ToolAudioManager { _aManager = sources };
        Game.Spawn(new SceneObject("audio") { Components = { sources, audio, new Zelt() } });
        Game.Step();
    }
}
