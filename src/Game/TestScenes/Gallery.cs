/*
 * Builds a scene in which pages of sample controls share one canvas and a small world lies beside
 * them. Register hands Scenes three builders, and the first two share a render texture that a
 * camera in Glade fills and the World page displays. Pages wraps each page method's objects in a
 * container and gives each container a button that calls Show, which switches pages by setting
 * Active rather than by building them again. The page methods are iterators, so their bodies run
 * when their results are enumerated. Many controls get null or an empty action, because they are
 * here to be looked at.
 */
namespace Fernhallow;

/// <summary>Developers' scene with every control of the UI in every state, and a finished window as an example.</summary>
public static class Gallery
{
    public const string Name = "Gallery";

    public static void Register() => Scenes.Register(Name, static () =>
    {
        // Created once per run of the factory and captured by two builders, so the stage camera
        // and the panel hold the same instance. With a texture for each builder, the panel would
        // not get the camera's picture.
        var stage = new RenderTexture();
        return [() => Pages(stage), () => Glade(stage), static () => new SceneObject("Entrance") { Components = { new OverlayFadeOut() } }];
    });

    /// <summary>Shows the page with this name, and hides the others.</summary>
    public static void Show(string page)
    {
        // The match is exact and case-sensitive, so a name that no page has hides them all. The
        // scene must be loaded, since a missing "Pages" object makes the loop throw.
        foreach (var shown in Scenes.Find("Pages", includeInactive: true)!.Children) shown.Active = shown.Name == page;
    }

    /// <summary>Green background for developers' scenes that show windows.</summary>
    internal static SceneObject Meadow() => new("Meadow")
    {
        Components = { new Camera { OrthographicSize = 2.4f, Background = Ground.Green } },
    };

    private static SceneObject Pages(RenderTexture stage)
    {
        // Store is the only page not hidden, so it is the one seen at the start. A new page needs
        // Hidden() too, or it lies over Store until the first click.
        SceneObject[] pages =
        [
            Ui.Container("Store", RectLayout.Fill(), Store()),
            Ui.Container("Buttons", RectLayout.Fill(), Buttons()).Hidden(),
            Ui.Container("Controls", RectLayout.Fill(), Controls()).Hidden(),
            Ui.Container("Texts", RectLayout.Fill(), Texts()).Hidden(),
            Ui.Container("Question", RectLayout.Fill(), Question()).Hidden(),
            Ui.Container("World", RectLayout.Fill(), World(stage)).Hidden(),
        ];
        var ways = pages.Select((page, i) =>
        {
            // Centres the row around the middle of the screen. With six pages the offsets run from
            // -465 to 465 in steps of 186, which leaves 6 between buttons 180 wide. The 2f
            // matters: integer division would give 2 instead of 2.5 and shift the row by 93.
            var place = RectLayout.At(0.5f, 0, 180, 70, (i - (pages.Length - 1) / 2f) * 186, 4);
            // The page's name is both the caption and the key that Show looks for, so renaming a
            // container keeps its button working.
            return Ui.TextButton(page.Name, () => Show(page.Name), place, ButtonStyle.Secondary);
        });
        // Choice is a sibling of Pages, not a child, because Show deactivates each child of Pages
        // whose name differs and would hide the buttons as well.
        return Ui.Canvas("Gallery", 0, Ui.Container("Pages", RectLayout.Fill(), pages),
            Ui.Container("Choice", RectLayout.Row(0, 70), ways));
    }

    private static IEnumerable<SceneObject> Question()
    {
        yield return Ui.Question("Leave?", "The animals will look after everything until you come back.", static () => { },
            Ui.TextButton("Stay", null), Ui.TextButton("Leave", null, style: ButtonStyle.Danger));
    }

    /// <summary>
    /// Page with buttons for the light of the village and for a burst of particles. A panel on the page shows the glade in a render
    /// texture.
    /// </summary>
    private static IEnumerable<SceneObject> World(RenderTexture stage)
    {
        // This image only displays the texture. Its content comes from the "Stage camera" in
        // Glade, which has the same texture as its Target.
        yield return Ui.Panel(RectLayout.At(1, 0.5f, 380, 380, -40),
            Ui.Container("Stage", RectLayout.Fill(30, 30, 30, 30)).With(new RenderTextureImage { Texture = stage }));
        // The index sets the height: -40, -140 and -240 for the three periods. The Burst button
        // below continues the step at -340, so a fourth period would land on top of it.
        foreach (var (i, type) in new[] { HourDayType.Day, HourDayType.Morning, HourDayType.Night }.Index())
        {
            var period = DayNightData.Find(type);
            // The click sets two shared tints, one for the world and one for the lamps. The bakery
            // in Glade takes its light from Lights.Lamps, so it follows buildingsLightColor.
            yield return Ui.TextButton(
                period.title,
                () => (Lights.World.Tint, Lights.Lamps.Tint) = (period.lightColor, period.buildingsLightColor),
                RectLayout.At(0, 1, 230, 88, 40, -40 - i * 100));
        }
        // Finds the emitter by its type at the time of the click, which here is the one on
        // "Leaves" in Glade. Without an emitter in the loaded scenes the click throws.
        yield return Ui.TextButton(
            "Burst",
            static () => Scenes.Find<ParticleEmitter>()!.Burst(40),
            RectLayout.At(0, 1, 230, 88, 40, -340),
            ButtonStyle.Secondary);
    }

    /// <summary>
    /// Two cameras look at the same objects. The first has no Target, while the second, with a
    /// smaller size, draws a closer view around the bakery into the texture.
    /// </summary>
    private static SceneObject Glade(RenderTexture stage) => new("Glade")
    {
        Children =
        {
            At(0, 1.2f, "Camera", new Camera { OrthographicSize = 3, Background = Ground.Green }),
            At(0, 0.2f, "Stage camera", new Camera { OrthographicSize = 1, Target = stage }),
            At(-2, 0, "Tree", new SpriteRenderer { Sprite = Sprites.Get("tree-round") }),
            At(0, -0.4f, "Bakery", new SpriteRenderer { Sprite = Sprites.Get("building-bakery"), Light = Lights.Lamps }),
            At(2.2f, 0, "Great tree", new SpriteRenderer { Sprite = Sprites.Get("great-tree") }),
            At(0, 1, "Leaves", new ParticleEmitter
            {
                Order = 1,
                Sprite = Sprites.Get("icon-coin"),
                Speed = (1, 3),
                Acceleration = new Vector2(0, -3),
            }),
        },
    };

    private static SceneObject At(float x, float y, string name, Component part) => new(name)
    {
        Position = new Vector2(x, y),
        Components = { part },
    };

    /// <summary>
    /// Currency doubles as a switch: Good makes a card with a price if it has any characters and a
    /// locked card if not. Price is ready display text, so "1,200" is never parsed.
    /// </summary>
    private static IEnumerable<SceneObject> Store()
    {
        (UiRarity Rarity, string Picture, string Name, string Currency, string Price)[] goods =
        [
            (UiRarity.Common, "building-lumberjack", "Lumberjack", "icon-coin", "350"),
            (UiRarity.Common, "building-bakery", "Bakery", "icon-coin", "480"),
            (UiRarity.Rare, "building-tailor", "Tailor", "icon-coin", "900"),
            (UiRarity.Rare, "building-post-office", "Post office", "icon-coin", "1,200"),
            (UiRarity.Epic, "building-mushroom", "Mushroom", "icon-gem", "40"),
            (UiRarity.Common, "building-carrot-farm", "Carrot farm", "icon-coin", "300"),
            (UiRarity.Rare, "building-berry-farm", "Berry farm", "icon-coin", "750"),
            (UiRarity.Epic, "building-rest-tent", "Hammock tent", "icon-coin", "1,800"),
            (UiRarity.Legendary, "great-tree", "Great tree", "icon-gem", "120"),
            (UiRarity.Common, "building-bakery", "Level 9", "", "Locked"),
        ];
        yield return Ui.Counter("icon-coin", "12,480", RectLayout.At(0, 1, 216, 64, 56, -26), static () => { });
        yield return Ui.Counter("icon-gem", "145", RectLayout.At(0, 1, 216, 64, 318, -26), static () => { });
        yield return Ui.RoundButton("icon-menu", "", null, RectLayout.At(1, 1, 0, 0, -26, -26), 0.84f);
        yield return Ui.RoundButton("icon-tasks", "Daily tasks", null, RectLayout.At(0, 0, 0, 0, 34, 39)).Holding(Ui.Badge("3"));
        yield return Ui.RoundButton("icon-clothes", "Clothes", null, RectLayout.At(1, 0, 0, 0, -190, 39));
        yield return Ui.RoundButton("icon-store", "Store", null, RectLayout.At(1, 0, 0, 0, -34, 39));
        // The grid fits exactly in width: 1320 less 44 and 40 on both sides leaves 1152, which is
        // five cells of 208 and four gaps of 28. Change the window, the insets, the cells or the
        // columns together.
        yield return Ui.Window("Forest store", 1320, 924, static () => { },
            Ui.Counter("icon-coin", "12,480", RectLayout.At(1, 1, 192, 64, -104, -70)),
            Ui.Inset(RectLayout.Fill(44, 152, 44, 44), Ui.Container("Cards", RectLayout.Fill(40, 24, 40, 20), goods.Select(Good))
                .With(new GridLayout { CellSize = new Vector2(208, 272), Spacing = new Vector2(28, 82), Columns = 5 })),
            Ui.Tabs(["Houses", "Farms", "Rest", "Garden"], RectLayout.Fill(75, 76, 75, 768), static _ => { }));

        static SceneObject Good((UiRarity Rarity, string Picture, string Name, string Currency, string Price) good)
        {
            if (good.Currency.Length > 0)
            {
                // Only gems get the secondary style; any other currency icon falls back to the
                // primary one.
                var look = good.Currency == "icon-gem" ? ButtonStyle.Secondary : ButtonStyle.Primary;
                var price = Ui.PriceButton(good.Currency, good.Price, null, style: look);
                return Ui.Card(good.Rarity, Sprites.Get(good.Picture), good.Name, price);
            }
            // For a locked good the Price text becomes the caption of a button that has no action
            // and is also switched off.
            var locked = Ui.TextButton(good.Price, null, RectLayout.Center(170, 82));
            locked.Button().Interactable = false;
            var card = Ui.Card(good.Rarity, Sprites.Get(good.Picture), good.Name, locked)
                .Holding(Ui.Image("icon-lock", RectLayout.Center(64, 72, 0, 22)));
            // Relies on Ui.Card naming the child "Picture" and giving it an Image; if either is
            // missing, this throws. The tint below one half in each channel makes the picture look
            // unavailable.
            card.Child("Picture")!.Get<Image>()!.Tint = new Color(0.45f, 0.38f, 0.4f);
            return card;
        }
    }

    private static IEnumerable<SceneObject> Buttons()
    {
        yield return Ui.Window("Buttons", 1500, 900, null, Enum.GetValues<ControlState>().SelectMany((state, column) =>
        {
            // Column 2 is the middle, so five states span -560 to 560. A sixth would be centred at
            // 840, outside the window's half width of 750.
            var x = (column - 2) * 280;
            SceneObject[] all =
            [
                Ui.Text(state.ToString(), RectLayout.Center(260, 40, x, 320)),
                Ui.TextButton("Build", null, RectLayout.Center(230, 88, x, 240)),
                Ui.TextButton("Speed up", null, RectLayout.Center(230, 88, x, 140), ButtonStyle.Secondary),
                Ui.TextButton("Tear down", null, RectLayout.Center(230, 88, x, 40), ButtonStyle.Danger),
                Ui.PriceButton("icon-coin", "12,480", null, RectLayout.Center(190, 82, x, -60)),
                Ui.RoundButton("icon-store", "Store", null, RectLayout.Center(0, 0, x, -180)),
                Ui.IconButton("icon-close", null, RectLayout.Center(80, 87, x, -330)),
            ];
            // The first element is the caption with the state's name, which is plain text, so it
            // is skipped. Everything after it must have a button, so put any other kind of element
            // elsewhere.
            foreach (var made in all.Skip(1)) made.Button().ShownState = state;
            return all;
        }));
    }

    private static IEnumerable<SceneObject> Controls()
    {
        // Made before the controls because their callbacks write to it through Say, though it is
        // handed to the window last.
        var picked = Ui.Text("Nothing yet", RectLayout.Center(1000, 40, 0, -340));
        // Takes object so that one method serves strings and numbers, and so that Ui.Field can be
        // given Say itself as its callback.
        void Say(object what) => picked.Label().Text = what.ToString()!;
        // Even rows are primary and odd ones secondary. In one column, twelve rows of 82 with gaps
        // of 10 need 1094, while the inset leaves the list 314, so the list has to scroll.
        var rows = Enumerable.Range(1, 12).Select(i =>
            Ui.TextButton($"Row {i}", () =>
            Say($"Row {i}"), RectLayout.Center(300, 82), i % 2 == 0 ? ButtonStyle.Primary : ButtonStyle.Secondary));
        // Kept in a variable because it is disabled after creation; the other sliders go straight
        // into the window.
        var greyed = Ui.Slider(4, 0, 10, static _ => { }, RectLayout.Center(420, 40, 380, 130), wholeNumbers: true);
        greyed.Part<Slider>().Interactable = false;
        yield return Ui.Window("Controls", 1500, 900, null,
            Ui.Toggle("Music", true, on => Say($"Music {on}"), RectLayout.Center(300, 64, -500, 290)),
            Ui.Toggle("Sounds", false, on => Say($"Sounds {on}"), RectLayout.Center(300, 64, -500, 210)),
            Ui.Slider(0.6f, 0, 1, v => Say($"{v:0.00}"), RectLayout.Center(420, 40, 380, 290)),
            Ui.Slider(0, 0, 10, v => Say(v), RectLayout.Center(420, 40, 380, 210), wholeNumbers: true),
            greyed,
            Ui.Progress(0.05f, RectLayout.Center(300, 40, -60, 290)),
            Ui.Progress(0.5f, RectLayout.Center(300, 40, -60, 210)),
            Ui.Progress(1, RectLayout.Center(300, 40, -60, 130)),
            Ui.Field("Your name", Say, RectLayout.Center(420, 72, -430, 40), TextInputKind.Name, 20),
            Ui.Dropdown(
                ["English", "Español", "Русский", "العربية", "日本語", "Deutsch", "Français", "Português"],
                0,
                i => Say($"Language {i}"),
                RectLayout.Center(320, 72, -30, 40)),
            Ui.DatePicker(
                new DateTime(2026, 5, 1, 12, 30, 0),
                d => Say($"{d:yyyy-MM-dd HH:mm}"),
                RectLayout.Center(600, 160, -330, -110),
                time: true),
            Ui.Inset(RectLayout.Center(420, 330, 380, -100), Ui.List(RectLayout.Fill(12, 8, 12, 8), default, new Vector2(0, 10), 10, rows)),
            picked);
    }

    private static IEnumerable<SceneObject> Texts()
    {
        string[] texts =
        [
            "The village wakes: warm bread, wet grass and a letter for you.",
            "Деревня просыпается: тёплый хлеб, мокрая трава и письмо для тебя.",
            "تستيقظ القرية: خبز دافئ وعشب مبلل ورسالة لك، رقم 12.",
            "村が目を覚ます。焼きたてのパン、ぬれた草、そしてあなたへの手紙。",
        ];
        var about = Ui.Text(
            "Read <link=rules>the rules</link>, <b>bold</b> words, <color=#C45C40>red roofs</color> and <color=#3F8F86>teal ones</color>.",
            RectLayout.Center(1300, 50, 0, -330));
        // Replaces the whole text, including the link tag, so after one click there is no link
        // left to choose.
        about.Label().LinkClicked += link => about.Label().Text = $"You chose \"{link}\".";
        // The four texts step down by 110 from 270 to -60, plain on the left and as headings on
        // the right. Index 2 is the Arabic text, so its plain copy is aligned right; moving the
        // texts means changing that index. The 4.5 centres ten alignments between -630 and 630.
        yield return Ui.Window("Texts", 1500, 900, null,
        [
            .. texts.SelectMany((text, i) => new[]
            {
                Ui.Text(text, RectLayout.Center(640, 100, -350, 270 - i * 110), align: i == 2 ? TextAlign.Right : TextAlign.Left),
                Ui.Heading(text, RectLayout.Center(640, 100, 350, 270 - i * 110), 30),
            }),
            .. Enum.GetValues<TextAlign>().Select((align, i) => Ui.Inset(
                RectLayout.Center(130, 110, (i - 4.5f) * 140, -220),
                Ui.Text("Fir and oak", RectLayout.Fill(12, 8, 12, 8), 18, align: align))),
            about,
        ]);
    }
}
