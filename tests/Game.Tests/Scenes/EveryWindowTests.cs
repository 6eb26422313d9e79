using SkiaSharp;

namespace Fernhallow.Tests;

/// <summary>Tests all texts that players see, in each language of the game.</summary>
public sealed class EveryWindowTests() : SettledVillage(5)
{
    private static readonly (int Width, int Height)[] _shapes = [(1920, 1080), (1600, 600), (800, 1080)];

    private readonly TableRow[] _texts =
    [
        .. Directory.GetFiles(Path.Combine(GameContent.Folder, "texts"), "*.csv").Where(static f => !Path.GetFileName(f).StartsWith('_'))
            .SelectMany(static f => CsvFile.Read(f).Rows),
    ];

    [Fact]
    public void Every_window_shows_complete_texts_in_all_languages_and_window_sizes()
    {
        PlaceBuilding("dailytasks.specialbuilding");
        Game.Run(2);
        UseLongTexts();
        var index = Localization.Instance;
        var languages = index.LanguageCodes.Zip(index.EnglishLanguageNames).ToArray();
        Assert.True(languages.Length > 1);

        var errors = new SortedSet<string>(StringComparer.Ordinal);
        // The first language is tested again at the end, after all windows were shown in another language.
        foreach (var (pass, (code, name)) in languages.Append(languages[0]).Index())
        {
            var shape = _shapes[pass % _shapes.Length];
            Screen.SetSize(shape.Width, shape.Height, 1);
            index.SelectLanguage(code);
            Game.Run(0.1f);
            var foreignTexts = TextsOfOtherLanguages(name);
            CheckTexts("HUD", name, InGameUIController.Instance.Owner, foreignTexts, errors);
            foreach (var window in Menu.menuWindows.ToArray())
            {
                Menu.ShowWindow(window, hideOtherWindows: true);
                Game.Run(1);
                foreach (var (page, shown) in Pages(window))
                {
                    if (page != window.ID) Game.Run(0.7f);
                    Game.SaveScreenshot($"{code}-{pass}-{page}");
                    CheckTexts(page, name, shown, foreignTexts, errors);
                }
            }
            Menu.MenuSystem.CloseAll();
            Game.Run(0.5f);
        }
        Assert.True(errors.Count == 0, string.Join('\n', errors));
    }

    /// <summary>
    /// Many players have weak eyes. The text with its outline is compared with the picture behind it, so the colours in the code don't
    /// matter. The player has no money, so that all prices are shown as too high.
    /// </summary>
    [Fact]
    public void Every_text_has_a_contrast_of_at_least_4_5()
    {
        PlaceBuilding("dailytasks.specialbuilding");
        Game.Run(2);
        var errors = new SortedSet<string>(StringComparer.Ordinal);
        Check("HUD", InGameUIController.Instance.Owner);
        foreach (var window in Menu.menuWindows.ToArray())
        {
            Menu.ShowWindow(window, hideOtherWindows: true);
            Game.Run(1);
            foreach (var (page, shown) in Pages(window))
            {
                if (page != window.ID) Game.Run(0.7f);
                Check(page, shown);
            }
        }
        SaveManager.SetPersistentVariable("Tutorial", ClothingTutorialController.FinishedFlag, false);
        Menu.ShowWindow(WindowIDs.MENU_WINDOW_ID, hideOtherWindows: true);
        Game.Run(1);
        Check("Menu before the clothes store", Menu.GetWindowByID(WindowIDs.MENU_WINDOW_ID)!.Owner);
        Assert.True(errors.Count == 0, string.Join('\n', errors));

        void Check(string page, SceneObject shown)
        {
            Game.SaveScreenshot($"poor-{page}");
            foreach (var (label, contrast) in Contrasts(shown))
            {
                if (contrast < 4.5) errors.Add($"{page}: \"{label.Text}\" has {contrast:0.0}");
            }
        }
    }

    private IEnumerable<(Label Label, double Contrast)> Contrasts(SceneObject shown)
    {
        // The sign "!" on a button is a symbol, which needs less contrast than a text.
        var labels = shown.GetBelow<Label>().Where(static l => l is { Running: true, Tint.A: > 0, Text: not ("" or "!") }).ToArray();
        var lengths = labels.Select(static l => l.VisibleCharacters).ToArray();
        using var withTexts = Game.TakeScreenshot();
        foreach (var label in labels) label.VisibleCharacters = 0;
        using var withoutTexts = Game.TakeScreenshot();
        foreach (var (label, length) in labels.Zip(lengths)) label.VisibleCharacters = length;
        using var seen = withTexts.PeekPixels();
        using var bare = withoutTexts.PeekPixels();
        foreach (var label in labels)
        {
            var place = label.Owner.Transform;
            var (min, max) = (place.ToScreen(label.TextBounds.Min), place.ToScreen(label.TextBounds.Max));
            var (contrasts, inks) = (new List<double>(), new List<double>());
            for (var x = Math.Max(0, (int)min.X); x < Math.Min(seen.Width, max.X); x++)
            {
                for (var y = Math.Max(0, (int)min.Y); y < Math.Min(seen.Height, max.Y); y++)
                {
                    var (ink, paper) = (seen.GetPixelColor(x, seen.Height - 1 - y), bare.GetPixelColor(x, seen.Height - 1 - y));
                    if (ink == paper) continue;
                    contrasts.Add(ColorContrast.Between(ColorContrast.Luminance(ink), ColorContrast.Luminance(paper)));
                    inks.Add(ColorContrast.Luminance(ink));
                }
            }
            if (contrasts.Count < 20) continue; // the label is hidden or scrolled out of view
            contrasts.Sort();
            inks.Sort();
            var most = contrasts.Count * 9 / 10; // the other pixels are the soft edges of the letters
            // Letters with an outline can be read in front of everything if they differ from their outline.
            yield return (label, label.Style.OutlineWidth > 0 ? ColorContrast.Between(inks[^most], inks[most]) : contrasts[most]);
        }
    }

    /// <summary>Opens all pages of a window one after another.</summary>
    private static IEnumerable<(string Page, SceneObject Shown)> Pages(MenuWindow window)
    {
        yield return (window.ID, window.Owner);
        foreach (var tab in window.Owner.GetBelow<Toggle>().Where(static t => t is { Running: true, Set: not null }).ToArray())
        {
            tab.Value = true;
            yield return ($"{window.ID}-{tab.Owner.Parent!.Children.IndexOf(tab.Owner)}", window.Owner);
        }
        if (window is not CharCustomatizationUI wardrobe) yield break;
        foreach (var tab in wardrobe.MainLayoutCharCustomizeTab.charCharacteristicsTab.tabs.Where(static t => t.button.Running).ToArray())
        {
            tab.button.Click();
            yield return ($"{window.ID}-{tab.name}", window.Owner);
        }
        wardrobe.SwitchLooksStore();
        yield return (wardrobe.LooksStore.ID, wardrobe.LooksStore.Owner);
        wardrobe.SwitchLooksStore();
        (wardrobe.MainLayout.Active, wardrobe.TutorialLayout.Active) = (false, true);
        yield return (window.ID + "-First", wardrobe.TutorialLayout);
        (wardrobe.MainLayout.Active, wardrobe.TutorialLayout.Active) = (true, false);
    }

    /// <summary>Uses the longest possible texts: the highest prices, large amounts of money and long names.</summary>
    private static void UseLongTexts()
    {
        ResourcesManager.Instance!.resourcesSaveData =
            new ResourceUpgradeSaveData { ResourceUpgradeList = [new ResourceUpgradeObject("wood") { CurrentLevel = 14 }] };
        Money.AddCoins(87_654_321);
        Money.AddGems(65_432);
        foreach (var neighbour in Roster.SavedData.savedCharacters) neighbour.Name = "Maximilianusco";
    }

    /// <summary>
    /// Returns texts that only other languages have. The languages' own names are left out, as they are the same everywhere.
    /// </summary>
    private HashSet<string> TextsOfOtherLanguages(string language)
    {
        var index = Localization.Instance;
        var others = index.EnglishLanguageNames.Where(l => l != language).SelectMany(l => _texts.Select(t => t.Text(l)));
        return [.. others.Where(static t => t.Length > 0)
            .Except(_texts.Select(t => t.Text(language))).Except(index.LocalizedLanguageNames)];
    }

    private static void CheckTexts(string place, string language, SceneObject shown, HashSet<string> foreignTexts, SortedSet<string> errors)
    {
        foreach (var label in shown.GetBelow<Label>())
        {
            if (label.IsCutOff) errors.Add($"{place}, {language}: \"{label.Text}\" is cut off");
            if (label.Owner.Name == "Title" && label.ShownSize < label.Size)
                errors.Add($"{place}, {language}: the title \"{label.Text}\" has shrunk");
            if (foreignTexts.Contains(label.Text)) errors.Add($"{place}, {language}: \"{label.Text}\" is of another language");
            if (IsOutside(label.Owner)) errors.Add($"{place}, {Screen.Size}: \"{label.Text}\" is partly outside the window");
            if (LiesOnIcon(label)) errors.Add($"{place}, {language}: \"{label.Text}\" lies on the icon beside it");
            if (label is { Running: true, Text.Length: > 0, Tint.A: > 0 } && CoverOf(label.Owner, label.TextBounds) is { } cover)
                errors.Add($"{place}, {language}: {cover} covers \"{label.Text}\"");
        }
        foreach (var (one, other) in Overlapping(shown)) errors.Add($"{place}, {language}: \"{one.Text}\" lies on \"{other.Text}\"");
        foreach (var price in shown.GetBelow<PriceTag>())
        {
            if (IsPartlyUnresponsive(price.Owner.Transform)) errors.Add(
                $"{place}: half of the taps on the price of \"{price.Owner.Parent!.Name}\" are lost");
        }
        foreach (var control in shown.GetBelow<Control>())
        {
            if (IsOutside(control.Owner)) errors.Add($"{place}, {Screen.Size}: {control.Owner.Name} is partly outside the window");
            if (!control.Running) continue;
            if (OverlapsPanelEdge(control)) errors.Add($"{place}: {NameOf(control)} hangs out of what it lies on");
            if (CoverOf(control.Owner, control.Owner.Transform.Bounds) is { } cover) errors.Add(
                $"{place}: {cover} covers {NameOf(control)}");
        }
    }

    /// <summary>
    /// Finds labels that overlap. Labels in different lists are ignored, as a list hides what is behind its edge. Labels at the same place
    /// are ignored, too, as they are never shown together.
    /// </summary>
    private static IEnumerable<(Label, Label)> Overlapping(SceneObject shown)
    {
        var labels = shown.GetBelow<Label>().Where(static l => l is { Running: true, Text.Length: > 0, Tint.A: > 0 })
            .Select(static l => (Label: l, List: l.Owner.GetAbove<ScrollView>(), Min: l.Owner.Transform.ToScreen(l.TextBounds.Min),
                Max: l.Owner.Transform.ToScreen(l.TextBounds.Max))).ToArray();
        for (var i = 0; i < labels.Length; i++)
        {
            foreach (var other in labels[(i + 1)..])
            {
                var common = Vector2.Min(labels[i].Max, other.Max) - Vector2.Max(labels[i].Min, other.Min);
                var takeTurns = labels[i].Label.Owner.Parent == other.Label.Owner.Parent
                    && labels[i].Label.Owner.Rect == other.Label.Owner.Rect;
                if (common is { X: > 2, Y: > 2 } && labels[i].List == other.List && !takeTurns) yield return (labels[i].Label, other.Label);
            }
        }
    }

    private static bool LiesOnIcon(Label label)
    {
        if (label.Text.Length == 0 || !label.Owner.ActiveInScene) return false;
        var (from, to) = OnScreen(label.Owner);
        var width =
            MathF.Min(to.X - from.X, label.PreferredSize.X * label.ShownSize / label.Size * (to.X - from.X) / label.Owner.Transform.Size.X);
        var left = label.Align switch
        {
            TextAlign.Left or TextAlign.TopLeft or TextAlign.BottomLeft => from.X,
            TextAlign.Right or TextAlign.TopRight or TextAlign.BottomRight => to.X - width,
            _ => (from.X + to.X - width) / 2,
        };
        return label.Owner.Parent!.Children.Any(icon => icon.ActiveInScene
            && icon.Get<Image>()?.Sprite?.Name is "icon-coin" or "icon-gem" or "icon-upgrade" && OnScreen(icon) is var (min, max)
            && min.X < left + width - 1 && max.X > left + 1
            && (min.Y + max.Y) / 2 is var middle && middle > from.Y && middle < to.Y); // a label below its icon is all right
    }

    private static string NameOf(Control control) =>
        $"{control.Owner.Name} \"{control.Owner.GetBelow<Label>().FirstOrDefault(static l => l.Text.Length > 0)?.Text}\"";

    /// <summary>
    /// Whether a control sticks out of the side of its panel. Buttons may stick out at the bottom, and close buttons at a corner.
    /// </summary>
    private static bool OverlapsPanelEdge(Control control)
    {
        if (control.Owner.GetAbove<ScrollView>() != null) return false;
        var (min, max) = OnScreen(control.Owner);
        for (var panel = control.Owner.Parent; panel != null; panel = panel.Parent)
        {
            if (panel.Get<Image>() == null || panel.Get<Control>() != null) continue;
            var (from, to) = OnScreen(panel);
            if ((min.X < from.X - 1 || max.X > to.X + 1) && min.Y > from.Y && max.Y < to.Y) return true;
        }
        return false;
    }

    /// <summary>
    /// Returns the control that covers another object and takes its taps, or null. Objects in scrolling lists are ignored, because a part
    /// of them may be scrolled out of view.
    /// </summary>
    private static string? CoverOf(SceneObject sceneObject, RectF bounds)
    {
        const int points = 7;
        if (sceneObject.GetAbove<ScrollView>() != null || bounds.Size is not { X: > 0, Y: > 0 }) return null;
        for (var i = 0; i < points * points; i++)
        {
            var at = bounds.Min + bounds.Size * new Vector2(i % points + 0.5f, i / points + 0.5f) / points;
            var front = EventSystem.HitsAt(sceneObject.Transform.ToScreen(at)).FirstOrDefault();
            if ((front?.Get<Control>() ?? front?.GetAbove<Control>()) is not { } control) continue;
            if (!IsBelow(sceneObject, control.Owner) && !IsBelow(control.Owner, sceneObject)) return NameOf(control);
        }
        return null;

        static bool IsBelow(SceneObject? at, SceneObject above)
        {
            while (at != null && at != above) at = at.Parent;
            return at != null;
        }
    }

    private static (Vector2 Min, Vector2 Max) OnScreen(SceneObject sceneObject) =>
        (sceneObject.Transform.ToScreen(sceneObject.Transform.Bounds.Min),
        sceneObject.Transform.ToScreen(sceneObject.Transform.Bounds.Max));

    /// <summary>
    /// Whether taps on the lower part of a price have no effect. A price sticks out of its card, but all of it looks like a button.
    /// </summary>
    private static bool IsPartlyUnresponsive(Transform price)
    {
        return Reacts(0.9f) && !Reacts(0.15f);

        bool Reacts(float height) => EventSystem.HitsAt(
            price.ToScreen(price.Bounds.Min + new Vector2(0.5f, height) * price.Bounds.Size))
            .Any(static hit => hit.GetAbove<Control>() != null);
    }

    /// <summary>
    /// Whether a part of an object is outside of the window. Objects in lists are ignored, as the player can scroll to them.
    /// </summary>
    private static bool IsOutside(SceneObject sceneObject)
    {
        if (sceneObject.GetAbove<ScrollView>() != null || sceneObject.GetAbove<Canvas>() is not { Mode: CanvasMode.Overlay }) return false;
        var (place, bounds) = (sceneObject.Transform, sceneObject.Transform.Bounds);
        var (from, to) = (place.ToScreen(bounds.Min), place.ToScreen(bounds.Max));
        return from.X < -1 || from.Y < -1 || to.X > Screen.Width + 1 || to.Y > Screen.Height + 1;
    }
}
