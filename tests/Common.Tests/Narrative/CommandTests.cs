/*
 * Plays short dialogues in a headless game and checks what their commands do to variables,
 * dialogs, menus, prices, sounds and characters. The constructor registers the game and loads the
 * gallery scene before a test spawns anything. Most tests pass a script to PlayDialogue, which
 * starts its block Init, and many scripts end by setting the variable done, so done tells whether
 * the commands before it let the dialogue go on. The tests advance the game time themselves, so
 * the seconds passed to Run are part of what they check.
 */
using System.Text;

namespace Fernhallow.Tests;

/// <summary>Tests the commands of dialogues, such as questions, stores and analytics events.</summary>
public sealed class CommandTests : IDisposable
{
    private readonly HeadlessGame _game = new();

    public CommandTests()
    {
        GameSetup.Register();
        Scenes.Load(DialogueGallery.Name);
        _game.Run(0.1f);
    }

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// Takes the inside of the JSON object "blocks", that is, names with their command lists but no
    /// outer braces. Callers define Init even if it's empty, because it is started here. Commands
    /// that need no game time have therefore already run when the flowchart is returned.
    /// </summary>
    private ZeltFlowchart PlayDialogue(string blocks)
    {
        // With two dollar signs, only double braces insert a value, so the single braces of the
        // JSON can stay as they are.
        var text = $$"""
            { "variables": { "done": "bool", "yes": { "type": "bool", "value": "True" }, "who": { "type": "text", "value": "Moss" } },
              "blocks": { {{blocks}} } }
            """;
        var flowchart = _game.Spawn(FlowchartFile.Compose("tale", "tale.json", Encoding.UTF8.GetBytes(text))).Get<ZeltFlowchart>()!;
        flowchart.ExecuteBlock("Init");
        return flowchart;
    }

    private static bool IsTrue(ZeltFlowchart flowchart, string variable) => flowchart.GetVariable<bool>(variable)!.Value;

    /// <summary>
    /// Asks the shown dialogs to go on and gives them time to react. Tests call it twice for a line
    /// that has just begun, and once for a line that has been complete for a while.
    /// </summary>
    private void Next()
    {
        foreach (var dialog in SayDialog.Shown) dialog.Writer.OnNextLineEvent();
        _game.Run(0.1f);
    }

    /// <summary>
    /// Besides the command, a row can give a piece of the expected log. The analytics row also
    /// shows that a parameter without a name is left out: only a and b are logged.
    /// </summary>
    [Theory]
    [InlineData("""{ "do": "ZeltSetLanguage", "languageCode": 5 }""")]
    [InlineData("""{ "do": "ZeltDebugLog", "logMessage": "{$who} was here" }""", "Moss was here")]
    [InlineData("""{ "do": "ZeltSavePersistetData", "variables": ["who"] }""")]
    [InlineData("""{ "do": "SendPlainAnalitic", "eventName": { "variable": "who" } }""", "Event Moss")]
    [InlineData("""
        { "do": "SendFirebaseAnalitics", "eventName": "Tale", "stringParameters": { "a": { "variable": "who" }, "": "x" },
          "intParameters": { "b": 3 } }
        """, "a=Moss, b=3")]
    [InlineData("""{ "do": "SendAttributionAnalitics", "eventName": "Tale" }""")]
    [InlineData("""{ "do": "SnuvelSoundFlowchart", "audio": "FX_Plop" }""")]
    [InlineData("""{ "do": "AdAvailability", "adMode": "Offerwall", "availability": { "variable": "yes" } }""")]
    [InlineData("""{ "do": "PlayAdCommand", "adMode": "Video", "completed": { "variable": "yes" } }""")]
    [InlineData("""{ "do": "PlayAdCommand", "adMode": "Interstitial", "completed": { "variable": "yes" } }""")]
    [InlineData("""{ "do": "PlayAdCommand", "adMode": "Offerwall", "completed": { "variable": "yes" } }""")]
    [InlineData("""{ "do": "GiveCurrencyCommand", "amount": 0 }""")]
    [InlineData("""{ "do": "GiveCurrencyCommand", "amount": 5, "currencyType": "Ad" }""")]
    [InlineData("""{ "do": "TryBuy", "store": "Tortoise" }, { "do": "End" }""")]
    public void A_command_without_a_duration_lets_the_dialogue_continue_at_once(string command, string logged = "")
    {
        var dialogue = PlayDialogue($$"""
            "Init": [{{command}}, { "do": "SetVariable", "variable": "done", "value": "True" }]
            """);
        // No game time has passed since the block was started, so a command that waited even for
        // one frame would leave done false.
        Assert.True(IsTrue(dialogue, "done"));
        // Rows without an expected text pass here, because an empty text is contained in any log.
        Assert.Contains(logged, string.Join('\n', _game.Lines.Select(static l => l.Text)), StringComparison.Ordinal);
        // Commands for ads return false, because no ad is available in this test.
        Assert.Equal(!command.Contains("\"yes\"", StringComparison.Ordinal), IsTrue(dialogue, "yes"));
        // The other commands must leave the selected language at index 0.
        Assert.Equal(command.Contains("ZeltSetLanguage", StringComparison.Ordinal) ? 5 : 0, Localization.Instance.SelectedLanguage);
    }

    [Fact]
    public void A_tap_just_after_the_last_letter_of_a_line_does_not_skip_the_line()
    {
        var dialogue = PlayDialogue("""
            "Init": [{ "do": "ZeltSay", "character": "Moss", "text": "The forest is round. I have been behind it." },
              { "do": "SetVariable", "variable": "done", "value": "True" }]
            """);
        _game.RunUntil(static () => SayDialog.Shown.Single().Writer.IsWaitingForInput);
        // The tap comes 0.1 seconds after the line is complete, when a player may still have meant
        // to speed up the letters. It must be ignored. The second tap comes about 0.4 seconds
        // after the end of the line and counts.
        _game.Run(0.1f);
        _game.Tap(Screen.Size / 2);
        _game.Run(0.1f);
        Assert.NotEqual(0, Scenes.FindAll<ContinueIndicator>().Single().Owner.Transform.Angle); // the indicator shakes because of the tap
        _game.Run(0.2f);
        Assert.False(IsTrue(dialogue, "done"));
        _game.Tap(Screen.Size / 2);
        _game.Run(0.1f);
        Assert.True(IsTrue(dialogue, "done"));
    }

    [Fact]
    public void Quick_taps_continue_a_dialogue_just_as_well_when_the_speakers_alternate()
    {
        // Comparing two counts, not a fixed number, keeps the test independent of the writing
        // speed. An extra tap needed at each change of speaker would make the second count higher.
        Assert.Equal(Taps("Moss", "Moss", "Moss", "Moss"), Taps("Moss", "Narrator", "Moss", "Narrator"));

        int Taps(params string[] speakers)
        {
            // Each line ends with a comma, so the SetVariable command can follow the joined lines
            // directly.
            var lines = speakers.Select(static s => $$"""{ "do": "ZeltSay", "character": "{{s}}", "text": "Hello." }, """);
            var dialogue = PlayDialogue($$"""
                "Init": [{{string.Concat(lines)}}{ "do": "SetVariable", "variable": "done", "value": "True" }]
                """);
            var taps = 0;
            // The limit of 50 taps ends the loop if the dialogue gets stuck.
            for (; !IsTrue(dialogue, "done") && taps < 50; taps++)
            {
                _game.Tap(Screen.Size / 2);
                _game.Run(0.2f);
            }
            // Both runs share one game, so the last dialog gets time to close before the next run
            // starts.
            _game.Run(1);
            return taps;
        }
    }

    [Fact]
    public void Stopping_a_block_also_ends_its_dialogue_line_so_that_the_next_line_can_start()
    {
        // Only Init sets done. If it went on after its line instead of being stopped, done would
        // become true and the last check would fail.
        var dialogue = PlayDialogue("""
            "Init": [{ "do": "ZeltSay", "character": "Moss", "text": "one" },
              { "do": "SetVariable", "variable": "done", "value": "True" }],
            "Break": [{ "do": "ZeltStopBlockAndResetActiveDialog", "blockName": "Init" },
              { "do": "ZeltSay", "character": "Moss", "text": "two" }]
            """);
        _game.Run(0.5f);
        for (var time = 0; time < 2; time++) // stops the block twice; the second time, the block is no longer running
        {
            dialogue.ExecuteBlock("Break");
            _game.Run(0.5f);
            // Single also shows that the stopped line has left no dialog of its own behind. If the
            // stopped line still held the dialog, "two" couldn't appear.
            Assert.Equal("two", SayDialog.Shown.Single().StoryText.Text);
            Next();
            Next();
        }
        _game.Run(1);
        Assert.Equal((false, false), (SayDialog.IsAnyShown, IsTrue(dialogue, "done")));
    }

    [Fact]
    public void A_conversation_is_shown_line_by_line()
    {
        // The raw string passes \n on unchanged, and the JSON parser turns it into the line breaks
        // that separate the lines of the conversation.
        var dialogue = PlayDialogue("""
            "Init": [{ "do": "ZeltConversation", "conversationsTexts": "Scout: I’m first!\n{$who}: …\nI’m here." },
              { "do": "SetVariable", "variable": "done", "value": "True" }]
            """);
        // The second speaker comes from the variable who. The third line names nobody, so the
        // speaker before it, Moss, is kept.
        foreach (var line in (string[])["Scout I’m first!", "Moss …", "Moss I’m here."])
        {
            _game.Run(0.1f);
            var dialog = SayDialog.Shown.Single();
            Assert.Equal(line, $"{dialog.NameText!.Text} {dialog.StoryText.Text}");
            Next();
            Next();
        }
        Assert.True(IsTrue(dialogue, "done"));
    }

    [Fact]
    public void A_question_closes_if_all_its_answers_are_hidden()
    {
        // Each answer is hidden for its own reason: Init counts as visited because it is running,
        // and the variable yes is true. The question itself neither waits for a click nor fades,
        // so it would stay on the screen if the empty menu didn't close it.
        PlayDialogue("""
            "Init": [{ "do": "ZeltSay", "character": "Moss", "text": "?", "waitForClick": false, "fadeWhenDone": false },
              { "do": "ZeltMenu", "text": "a", "targetBlock": "Init", "hideIfVisited": true },
              { "do": "ZeltMenu", "text": "b", "targetBlock": "Init", "hideThisOption": { "variable": "yes" } }]
            """);
        _game.Run(2);
        Assert.Equal((false, false), (SayDialog.IsAnyShown, MenuDialog.ActiveMenuDialog!.Running));
    }

    [Fact]
    public void A_store_menu_offers_only_items_that_the_player_can_still_buy_or_already_owns()
    {
        // The player has 2 of at most 3 pies, so one more is offered at its price. The voice is
        // already owned, so its normal entry is dropped, and only the entry with showIfUnlocked
        // appears, with an empty price.
        var (pie, voice) = (InventoryDatabase.GetItemByName("WarmPie")!, InventoryDatabase.GetItemByName("SecondVoice")!);
        pie.SetTopAmount(3, false);
        pie.SetAmount(2);
        voice.SetAmount(1);
        PlayDialogue("""
            "Init": [{ "do": "ZeltStoreMenu", "store": "Tortoise", "premiumDialogPrefab": 2, "genericDialogPrefab": 1, "adBehave": true,
              "itemIds": [{ "itemIds": 1, "text": "<Name>" }, { "itemIds": 2, "text": "<Name>" },
                { "itemIds": 2, "text": "My <Name>", "showIfUnlocked": true }] }]
            """);
        var shown = MenuDialog.ActiveMenuDialog!.ShownOptions.Select(static o => o.Get<MenuDialogButton>()!).ToArray();
        Assert.Equal(["Warm pie for the ants’ picnic 25 Premium", "My Second voice for the birds’ choir  Normal"],
            shown.Select(static b => $"{b.Title.Text} {b.PriceText?.Text} {b.menuType}"));
        // The item comes from the static database, so the raised limit would otherwise carry over
        // to later tests.
        pie.SetTopAmount(1, false);
    }

    /// <summary>Each price has its own tag. The answer's text doesn't overlap any of them.</summary>
    [Theory]
    [InlineData("Boat<price>30 Coins</price>", "30")]
    [InlineData("Boat<price>30 Coins, 5 Gems</price>", "30 5")]
    public void An_answer_can_cost_coins_and_gems(string text, string amounts)
    {
        var menu = NarrativeAssets.GetMenuDialog("")!;
        menu.AddOption(text, interactable: true, hide: false, targetBlock: null, templateIndex: 1);
        _game.Run(1);
        var answer = menu.ShownOptions.Single();
        // Inactive price tags don't count as shown.
        var tags = answer.Children.Where(static c => c is { Name: "Price", Active: true }).ToArray();
        // The tags and the title are different objects with their own transforms, so their bounds
        // are compared in world coordinates.
        var places = tags.Append(answer.Get<MenuDialogButton>()!.Title.Owner)
            .Select(static t => t.Transform.Bounds.Transform(t.Transform.LocalToWorld)).ToArray();
        Assert.Equal((amounts, "Boat"),
            (string.Join(' ', tags.Select(static t => t.Children[0].Label().Text)), answer.Get<MenuDialogButton>()!.Title.Text));
        // A rectangle intersects itself, so a count of 1 means that it touches no other. With two
        // prices there are three rectangles, and all three must have that count.
        Assert.Equal(places.Length, places.Count(p => places.Count(p.Intersects) == 1));
    }

    [Fact]
    public void A_line_with_random_variants_keeps_its_line_break_and_the_next_line_can_be_appended()
    {
        var said = "";
        SayDialogSignals.Started += OnLineStarted;
        // Both variants have the same words, so the random choice can't change the result. The
        // first line doesn't fade, which keeps its dialog open for the appended line.
        PlayDialogue("""
            "Init": [{ "do": "ZeltSay", "character": "Moss", "text": "{-}One.\n{-}One.", "fadeWhenDone": false },
              { "do": "ZeltSay", "character": "Moss", "text": "Two.", "extendPrevious": true }]
            """);
        _game.Run(1);
        // The event receives the text with its line break, but the label doesn't show the break
        // until more text follows it.
        Assert.Equal(("One.\n", "One."), (said, SayDialog.Shown.Single().StoryText.Text));
        Next();
        _game.Run(1);
        // The event is static, so a handler left behind would also be called for lines of other
        // tests.
        SayDialogSignals.Started -= OnLineStarted;
        Assert.Equal("One.\nTwo.", SayDialog.Shown.Single().StoryText.Text);

        void OnLineStarted(SayDialogEventArgs line) => said = line.TextToWrite;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_line_can_wait_for_the_end_of_its_voice_clip(bool waits)
    {
        var (manager, adapter) = (new AudioManager(), new ToolAudioManager());
        _game.Spawn(new SceneObject("sounds") { Components = { new Zelt { audioManager = adapter }, manager, adapter } });
        adapter.Init();
        var dialogue = PlayDialogue($$"""
            "Init": [{ "do": "ZeltSay", "character": "Moss", "text": "!", "waitForClick": false,
                "voiceOverClip": "Gift_SFX_UI", "waitForVO": {{(waits ? "true" : "false")}} },
              { "do": "SetVariable", "variable": "done", "value": "True" }]
            """);
        // The single character is written well within 0.3 seconds, so only the voice clip can
        // still hold up the dialogue. After 6 more seconds the clip is over too.
        _game.Run(0.3f);
        Assert.Equal(!waits, IsTrue(dialogue, "done"));
        _game.Run(6);
        Assert.True(IsTrue(dialogue, "done"));
    }

    [Fact]
    public void All_placeholders_of_a_long_text_are_replaced()
    {
        // The text has 400 placeholders in 6000 characters, so a limit on replacements or length
        // would show up as a difference from the plain Replace.
        var tale = string.Concat(Enumerable.Repeat("{$who} thinks. ", 400));
        var dialogue = PlayDialogue("\"Init\": []");
        Assert.Equal(tale.Replace("{$who}", "Moss", StringComparison.Ordinal), SubstituteText.SubstituteVariables(tale, dialogue));
    }

    /// <summary>
    /// Whichever key comes first, it only highlights the first answer: Up doesn't jump to the last
    /// one, and Enter doesn't choose anything yet.
    /// </summary>
    [Theory]
    [InlineData(Key.Down)]
    [InlineData(Key.Up)]
    [InlineData(Key.Enter)]
    public void The_first_key_highlights_an_answer_and_arrows_lead_to_the_others(Key first)
    {
        // Only the block Yes sets done, so done proves that Enter chose the second answer.
        var dialogue = PlayDialogue("""
            "Init": [{ "do": "ZeltMenu", "text": "No", "targetBlock": "No" }, { "do": "ZeltMenu", "text": "Yes", "targetBlock": "Yes" }],
            "No": [], "Yes": [{ "do": "SetVariable", "variable": "done", "value": "True" }]
            """);
        _game.Run(1);
        var answers = MenuDialog.ActiveMenuDialog!.ShownOptions.ToArray();
        _game.Press(first);
        Assert.Same(answers[0], EventSystem.Selected);
        _game.Run(1);
        _game.Press(Key.Down);
        Assert.Same(answers[1], EventSystem.Selected);
        _game.Press(Key.Enter);
        _game.Run(0.5f);
        Assert.True(IsTrue(dialogue, "done"));
    }

    [Fact]
    public void The_back_key_is_ignored_while_a_question_is_open()
    {
        var popups = new PopupNavigationController();
        _game.Spawn(Popups.Place(popups));
        PlayDialogue("""
            "Init": [{ "do": "ZeltMenu", "text": "Fine", "targetBlock": "Fine" }], "Fine": []
            """);
        _game.Press(Key.Escape);
        Assert.False(popups.IsAnyPopupOpen());
        // The click closes the question, and the same key that did nothing before now opens a
        // popup.
        Assert.Single(MenuDialog.ActiveMenuDialog!.ShownOptions).Button().Click();
        _game.Press(Key.Escape);
        Assert.True(popups.IsAnyPopupOpen()); // the question whether to quit the game
    }

    /// <summary>
    /// A row gives the mask, the name of the child object and the properties that may change.
    /// Effects of combined flags add up: ClothLayeredPositionOnly brings the place and
    /// ClothLayeredSortingOnly the order. The words must stand in the order in which the check
    /// below lists them.
    /// </summary>
    [Theory]
    [InlineData(BodyConfigMask.Skin, "Skin_arm", "shown color")]
    [InlineData(BodyConfigMask.SkinMovable | BodyConfigMask.SkinSprite, "Skin_arm", "picture place")]
    [InlineData(BodyConfigMask.Hair, "Hair_tuft", "shown picture order color place")]
    [InlineData(BodyConfigMask.HairWithoutColor, "Hair_tuft", "shown picture place")]
    [InlineData(BodyConfigMask.Sprite, "Sprite_star", "shown picture order color place")]
    [InlineData(BodyConfigMask.Sprite | BodyConfigMask.Cloth, "Sprite_star", "")] // the flag Sprite only has an effect without other flags
    [InlineData(BodyConfigMask.Cloth | BodyConfigMask.ClothHat, "Cloth_coat", "")] // the object of the coat can't hold a hat
    [InlineData(BodyConfigMask.Cloth | BodyConfigMask.ClothHat, "Cloth_hat_top", "shown picture order place scale")]
    [InlineData(BodyConfigMask.ClothLayeredPositionOnly | BodyConfigMask.ClothLayeredSortingOnly, "Cloth_coat", "order place")]
    [InlineData(BodyConfigMask.Item, "Item_cup", "picture order place scale")]
    [InlineData(BodyConfigMask.FaceDeco, "FaceDeco_dots", "picture order place")]
    public void A_visual_configuration_changes_only_the_properties_in_its_mask(BodyConfigMask influence, string part, string changed)
    {
        var sprite = new SpriteRenderer { Sprite = Sprites.Get("icon-coin") };
        var actor = new NActorActivityController { data = new NActorActivityData { id = 1 } };
        _game.Spawn(new SceneObject("actor") { Components = { actor }, Children = { new SceneObject(part) { Components = { sprite } } } });
        var before = sprite.Sprite;
        var configuration = new CharacterVisualConfigurationData
        {
            influence = influence,
            configurationChunks =
            [
                new VisualConfigurationChunkData
                {
                    // The values differ from those of the new sprite, so a property that is
                    // applied despite the mask is noticed.
                    targetGameObjectName = part, sprite = Sprites.Get("icon-gem"), color = Color.Hex("#102030"), enabled = false,
                    sortingOrder = 7, positionOffSet = new Vector2(1, 2),
                    localScale = new Vector2(3), extraObjects = [new VisualConfigurationExtraObject()],
                },
            ],
        };
        actor.LoadVisualConfig(configuration);
        // The second call shows that the offset isn't added up: the place must still be (1, 2),
        // not (2, 4).
        actor.LoadVisualConfig(configuration);
        Assert.Equal(changed, string.Join(' ', new (string Name, bool IsChanged)[]
        {
            ("shown", !sprite.Owner.Active), ("picture", sprite.Sprite != before), ("order", sprite.Order == 7),
            ("color", sprite.Tint == Color.Hex("#102030")),
            ("place", sprite.Owner.Position == new Vector2(1, 2)), ("scale", sprite.Owner.Transform.Scale.X == 3),
        }.Where(static c => c.IsChanged).Select(static c => c.Name)));
        // Both calls add an extra object, even if the mask changes nothing else, so there are two
        // until they are cleaned up.
        Assert.Equal(2, sprite.Owner.Children.Count);
        actor.CleanRenderersChilds();
        // The removed children are gone only after the next step of the game.
        _game.Step();
        Assert.Empty(sprite.Owner.Children);
    }
}
