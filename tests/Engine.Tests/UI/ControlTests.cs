/*
 * Checks the controls of the user interface by operating them as a player would and reading back
 * their values, events and labels. Show puts controls on a canvas; the tests then send touches,
 * keys or text through Touches, Keys, TextEntry or HeadlessGame, or set values directly. Positions
 * are in screen pixels with the middle at (960, 540), so a change to a control's Rect also
 * requires new touch positions. Text goes to the field that has the focus, so a field must be
 * focused before anything is typed.
 */
namespace Fernhallow.Engine.Tests;

public class ControlTests
{
    private static SceneObject Show(HeadlessGame game, params SceneObject[] controls)
    {
        var canvas = new SceneObject("Canvas") { Components = { new Canvas() } };
        canvas.Children.Add(controls);
        return game.Spawn(canvas);
    }

    [Fact]
    public void A_slider_only_raises_Changed_when_its_value_has_changed()
    {
        using var game = new HeadlessGame();
        var changes = new List<object>();
        var slider = new Slider { Max = 10, WholeNumbers = true };
        slider.Changed += v => changes.Add(v);
        Show(game, new SceneObject("slider") { Rect = RectLayout.Center(200, 40), Components = { new Image(), slider } });

        slider.Value = 3.4f;
        slider.Value = 3;
        slider.SetQuietly(5);
        slider.Value = 99;
        // 3.4 is rounded to 3, so assigning 3 afterwards changes nothing. SetQuietly raises no
        // event, and 99 is limited to Max.
        Assert.Equal([3f, 10f], changes);

        changes.Clear();
        Touches.Touch(0, TouchPhase.Pressed, new Vector2(960, 540)); // touches the middle of the slider
        Touches.Touch(0, TouchPhase.Moved, new Vector2(920, 540));
        Touches.Touch(0, TouchPhase.Moved, new Vector2(100, 540));
        Touches.Touch(0, TouchPhase.Released, new Vector2(100, 540));
        // The slider reaches from x 860 to 1060. At 920 the finger is 60 of 200 along, which gives
        // 3; at 100 it is beyond the left end, which gives 0. The release at the same place
        // changes nothing and raises no event.
        Assert.Equal([5f, 3f, 0f], changes);
    }

    [Fact]
    public void Exactly_one_toggle_of_a_set_is_on()
    {
        using var game = new HeadlessGame();
        var set = new ToggleSet();
        var tabs = Enumerable.Range(0, 3).Select(i => new SceneObject($"{i}")
        {
            Rect = RectLayout.Center(90, 40, i * 100),
            Components = { new Image(), new Toggle { Set = set, Value = i == 0 } },
            Children = { new SceneObject("Mark") },
        }).ToArray();
        Show(game, tabs);
        // A toggle counts as on only if its value and its visible mark agree, so a mark that isn't
        // updated fails the test too.
        string On() => string.Concat(tabs.Select(t => t.Get<Toggle>()!.Value && t.Children[0].Active ? t.Name : "-"));

        Assert.Equal("0--", On());
        // The third toggle is offset by 200 from the middle, hence 1160.
        game.Tap(new Vector2(1160, 540));
        Assert.Equal("--2", On());
        game.Tap(new Vector2(1160, 540)); // a toggle that is on can't be switched off
        Assert.Equal("--2", On());
        // A value set by code must switch the others off just as a tap does.
        tabs[1].Get<Toggle>()!.Value = true;
        Assert.Equal("-1-", On());
    }

    [Fact]
    public void A_dropdown_opens_a_list_and_takes_the_choice()
    {
        using var game = new HeadlessGame();
        var dropdown = new Dropdown { Options = ["Oak", "Fir", "Elm"] };
        var chosen = new List<int>();
        dropdown.Changed += chosen.Add;
        Show(game, new SceneObject("tree")
        {
            Rect = RectLayout.Center(200, 50), Components = { new Image(), dropdown },
            Children = { new SceneObject("Label") { Components = { new Label() } } },
        });
        game.Tap(new Vector2(960, 540));
        Assert.True(dropdown.IsOpen);
        // From the middle of the dropdown it is 25 down to its lower edge, 48 past the first row
        // and 24 to the middle of the second, which has index 1.
        game.Tap(new Vector2(960, 540 - 25 - 48 - 24)); // taps the second row of the list
        Assert.False(dropdown.IsOpen);
        Assert.Equal([1], chosen);
        Assert.Equal("Fir", Scenes.Find<Label>()!.Text);
        game.Tap(new Vector2(960, 540));
        game.Tap(new Vector2(10, 10)); // a tap outside the list closes it
        Assert.False(dropdown.IsOpen);
        Assert.Equal(1, dropdown.Value);
    }

    /// <summary>
    /// A limit of 0 means no limit. A whole number keeps a minus only at its start, and a decimal
    /// number only its first point. A name loses leading spaces and digits and gets a capital at
    /// the start of each word, but not after the apostrophe. The fox takes two UTF-16 characters,
    /// so it doesn't fit behind "ab" with a limit of 3, whereas the following c does.
    /// </summary>
    [Theory]
    [InlineData(TextInputKind.Any, 0, "a <b>c", "a <b>c")]
    [InlineData(TextInputKind.Whole, 0, "-1-2.5", "-125")]
    [InlineData(TextInputKind.Decimal, 0, "1.2.5x", "1.25")]
    [InlineData(TextInputKind.Name, 0, " anna o'hara 7", "Anna O'hara ")]
    [InlineData(TextInputKind.Email, 0, "jürgen b@müller.de", "jürgenb@müller.de")]
    [InlineData(TextInputKind.Any, 5, "Maple", "Maple")]
    [InlineData(TextInputKind.Any, 3, "Maple", "Map", 2)]
    [InlineData(TextInputKind.Any, 3, "ab🦊c", "abc", 1)]
    public void A_text_field_only_accepts_permitted_characters_up_to_its_limit(
        TextInputKind kind, int limit, string typed, string taken, int refused = 0)
    {
        using var game = new HeadlessGame();
        var field = new InputField { Kind = kind, CharacterLimit = limit };
        Show(game, new SceneObject("field") { Rect = RectLayout.Center(300, 50), Components = { new Image(), field } });
        // Typed before the field has the focus, so none of it may turn up in the value.
        TextEntry.Type("nobody listens");
        game.Tap(new Vector2(960, 540));
        Assert.True(TextEntry.WantsText);
        // Counts down from the expected number of refusals, so 0 at the end means that exactly
        // this many were raised.
        field.Overflowed += () => refused--;
        // Goes by runes, so that the two halves of a surrogate pair arrive as one input.
        foreach (var letter in typed.EnumerateRunes()) TextEntry.Type(letter.ToString());
        Assert.Equal((taken, 0), (field.Value, refused));
    }

    /// <summary>
    /// The flag has four UTF-16 characters, two for each of its halves. With a limit of 5 one half
    /// would fit behind "Oak", but it would be a different sign, so the whole flag is left out. In
    /// the same way, the e would fit without its accent.
    /// </summary>
    [Theory]
    [InlineData("Oak🇪🇸", 5, "Oak")]
    [InlineData("Oak🇪🇸", 7, "Oak🇪🇸")]
    [InlineData("Oake\u0301", 4, "Oak")] // an e with an accent that is a character of its own
    public void The_limit_of_a_text_field_never_cuts_a_letter_in_two(string text, int limit, string kept)
    {
        using var game = new HeadlessGame();
        var (typed, assigned) = (new InputField { CharacterLimit = limit }, new InputField { CharacterLimit = limit });
        Show(game, new SceneObject("typed") { Components = { typed } });
        Show(game, new SceneObject("assigned") { Components = { assigned } });
        // Inserted and assigned text must obey the same rule, so both ways are tried with the same
        // limit.
        typed.Insert(text);
        assigned.Value = text;
        Assert.Equal((kept, kept), (typed.Value, assigned.Value));
    }

    [Fact]
    public void Control_moves_the_caret_and_deletes_by_words()
    {
        using var game = new HeadlessGame();
        var field = new InputField { Value = "the old, hollow oak" };
        Show(game, new SceneObject("field") { Components = { field } });
        field.Focus();
        // The key stays down for the rest of the test, so every later edit works on words. On
        // macOS Alt has this role.
        Keys.Down(OperatingSystem.IsMacOS() ? Key.Alt : Key.Control);
        var stops = new List<int>();
        foreach (var key in new[] { Key.Left, Key.Left, Key.Left, Key.Left, Key.Left, Key.Right, Key.Right })
        {
            TextEntry.Edit(key);
            stops.Add(field.Caret);
        }
        // Left stops at the start of a word and Right at its end. From the end of the text, Left
        // reaches oak at 16, hollow at 9, old at 4 and the start at 0, where it stays. Right then
        // stops behind "the" at 3 and behind "old", before the comma, at 7.
        Assert.Equal([16, 9, 4, 0, 0, 3, 7], stops);
        TextEntry.Edit(Key.Backspace);
        TextEntry.Edit(Key.Delete);
        // Backspace removes "old", and Delete removes everything from there to the end of the next
        // word, ", hollow". The spaces on both sides remain.
        Assert.Equal("the  oak", field.Value);
        field.Kind = TextInputKind.Password; // its dots must not show where a word ends
        // A password counts as one word: Right goes to the end of the text, and Backspace then
        // removes all of it.
        TextEntry.Edit(Key.Right);
        TextEntry.Edit(Key.Backspace);
        Assert.Equal("", field.Value);
    }

    [Theory]
    [InlineData(TextAlign.Left)]
    [InlineData(TextAlign.Center)]
    public void The_caret_stays_visible_in_a_text_that_is_longer_than_its_field(TextAlign align)
    {
        using var game = new HeadlessGame();
        var field = new InputField { Value = "A very long sentence about an acorn and a squirrel" };
        var label = new Label { Align = align, Wrap = false, BestFit = false };
        var view = new SceneObject("View")
        {
            Rect = RectLayout.Fill(),
            Children = { new SceneObject("Label") { Rect = RectLayout.Fill(), Components = { label } } },
        };
        Show(game, new SceneObject("field")
        {
            Rect = RectLayout.Center(200, 50), Components = { new Image(), field }, Children = { view },
        });
        game.Step();
        field.Focus();
        // The field is 200 wide and the text much longer, so with the caret at the end the text
        // must have moved to the left. Without that, the offset would lie far beyond 200.
        Assert.InRange(field.CaretOffset, 150, 200);
        TextEntry.Edit(Key.Home);
        Assert.InRange(field.CaretOffset, 0, 12);
        TextEntry.Edit(Key.End);
        Assert.InRange(field.CaretOffset, 150, 200);
    }

    [Fact]
    public void A_text_field_can_be_edited_and_loses_the_focus_with_Enter_or_Escape()
    {
        using var game = new HeadlessGame();
        var field = new InputField { Value = "Oak" };
        var ended = new List<string>();
        field.EditEnded += ended.Add;
        Show(game, new SceneObject("field")
        {
            Rect = RectLayout.Center(300, 50),
            Components = { new Image(), field },
            Children = { new SceneObject("Label") { Rect = RectLayout.Fill(), Components = { new Label { Align = TextAlign.Left } } } },
        });
        field.Focus();
        // Puts the caret between a and k, so that Backspace removes the a.
        TextEntry.Edit(Key.Left);
        TextEntry.Edit(Key.Backspace);
        TextEntry.Type("🌲");
        Assert.Equal("O🌲k", field.Value);
        TextEntry.Edit(Key.Backspace); // deletes one letter, although it consists of two characters
        Assert.Equal("Ok", field.Value);
        TextEntry.Edit(Key.Enter);
        Assert.False(TextEntry.WantsText);
        Assert.Equal(["Ok"], ended);

        field.Focus();
        field.SelectAll();
        TextEntry.Type("x");
        game.Press(Key.Escape);
        // Escape discards the x and restores the value from before the edit. The edit still ends,
        // so EditEnded is raised a second time with the old text.
        Assert.Equal(["Ok", "Ok"], ended);
        Assert.False(field.HasFocus);
    }

    [Fact]
    public void A_message_in_a_text_field_disappears_with_the_next_input()
    {
        using var game = new HeadlessGame();
        var field = new InputField();
        Show(game, new SceneObject("field") { Rect = RectLayout.Center(300, 50), Components = { new Image(), field } });
        // Calculated from the laid out control, so this tap works wherever the field stands.
        var middle = field.Owner.Transform.ToScreen(field.Owner.Transform.Bounds.Center);
        foreach (var next in (Action[])
            [static () => TextEntry.Type("x"), static () => TextEntry.Edit(Key.Backspace), () => game.Tap(middle)])
        {
            field.Focus();
            TextEntry.Type("word");
            // The message takes the place of the typed word in Value, so code that reads Value
            // must look at ShowsMessage as well.
            field.ShowMessage("Wrong!");
            field.Focus(); // the focus alone doesn't remove the message, because the player may not have read it yet
            Assert.Equal(("Wrong!", true), (field.Value, field.ShowsMessage));
            next();
            Assert.DoesNotContain("Wrong", field.Value);
            Assert.False(field.ShowsMessage);
            field.Value = "";
        }

        var backKeyCalls = 0;
        // Returns true from the first call on, which tells Keys that the key has been used, and
        // counts the calls.
        Keys.AddBackHandler(0, () => ++backKeyCalls > 0);
        game.Press(Key.Escape); // nothing was typed, so the next handler of the back key gets the key
        Assert.Equal((1, false), (backKeyCalls, field.HasFocus));
        field.Focus();
        TextEntry.Type("x");
        game.Press(Key.Escape);
        // This time there is an edit to discard, so the field uses up the key itself and the
        // handler's count stays at 1.
        Assert.Equal((1, "", false), (backKeyCalls, field.Value, field.HasFocus));
    }

    [Fact]
    public void Text_that_is_still_being_composed_is_visible_and_belongs_to_the_value_as_soon_as_the_field_loses_the_focus()
    {
        using var game = new HeadlessGame();
        var field = new InputField { Value = "Oak" };
        var label = new Label { Align = TextAlign.Left };
        Show(game, new SceneObject("field")
        {
            Rect = RectLayout.Center(300, 50),
            Components = { new Image(), field },
            Children = { new SceneObject("Label") { Rect = RectLayout.Fill(), Components = { label } } },
        });
        field.Focus();
        TextEntry.Edit(Key.Left);
        TextEntry.Compose("shu", 3);
        // The caret stands between a and k, and the label shows the unfinished letters there. The
        // value stays the same until they are confirmed.
        Assert.Equal(("Oashuk", "Oak", true), (label.Text, field.Value, TextEntry.IsComposing));
        game.TakeScreenshot().Dispose();

        // The confirmed text replaces the composed letters; it isn't added to them.
        TextEntry.Type("树");
        Assert.Equal(("Oa树k", "Oa树k", false), (label.Text, field.Value, TextEntry.IsComposing));

        field.SelectAll();
        TextEntry.Compose("l", 1);
        Assert.Equal("l", label.Text);
        EventSystem.Selected = null;
        // Composed text replaces the selection like typed text, and taking the focus away confirms
        // it.
        Assert.Equal(("l", "l"), (label.Text, field.Value));
    }

    [Fact]
    public void Selecting_a_text_does_not_make_its_letters_lighter()
    {
        using var game = new HeadlessGame();
        var field = new InputField { Value = "Maple" };
        var label = new Label { Align = TextAlign.Left, Size = 40, Tint = Color.Black };
        Show(game, new SceneObject("field")
        {
            Rect = RectLayout.Center(300, 60),
            Components = { new Image(), field },
            Children = { new SceneObject("Label") { Rect = RectLayout.Fill(), Components = { label } } },
        });
        game.Step();
        var before = CountDarkPixels();
        field.Focus();
        field.SelectAll();
        game.Step();
        // Letters that became lighter would lower the number of dark pixels. The upper limit fails
        // if the selection itself is drawn dark.
        Assert.InRange(CountDarkPixels(), before, 2 * before);

        int CountDarkPixels()
        {
            using var picture = game.TakeScreenshot();
            using var pixels = SkiaSharp.SKBitmap.FromImage(picture);
            return pixels.Pixels.Count(static p => p.Red < 60);
        }
    }

    [Fact]
    public void Composed_letters_are_kept_once_whatever_ends_the_composition()
    {
        using var game = new HeadlessGame();
        var field = new InputField();
        var sceneObject = new SceneObject("field") { Rect = RectLayout.Center(300, 50), Components = { new Image(), field } };
        Show(game, sceneObject);
        var results = new List<string>();
        field.EditEnded += results.Add;
        // The composition is ended by a tap on the field itself, by a tap elsewhere and by
        // switching the object off. Only the first leaves the field focused.
        foreach (var end in (Action[])
            [() => game.Tap(new Vector2(960, 540)), () => game.Tap(new Vector2(5, 5)), () => sceneObject.Active = false])
        {
            sceneObject.Active = true;
            field.Value = "한";
            field.Focus();
            TextEntry.Compose("글", 1);
            end();
            TextEntry.Type("글"); // some input methods type the letters when the game ends the composition
            Assert.Equal("한글", field.Value);
            // Ends the edit where the field still has the focus. In the other rounds the edit is
            // over already, and this must not raise EditEnded again, as the three results show.
            EventSystem.Selected = null;
        }
        Assert.Equal(["한글", "한글", "한글"], results);

        field.Value = "";
        // The last round left the object switched off, and the next steps need a field that can
        // take the focus.
        sceneObject.Active = true;
        field.Focus();
        TextEntry.Compose("글", 1);
        game.Press(Key.Escape); // cancels the edit
        Assert.Equal("", field.Value);
    }

    [Fact]
    public void A_date_picker_stays_within_its_limits_and_the_length_of_the_month()
    {
        using var game = new HeadlessGame();
        var picker = new DatePicker { Value = new DateTime(2026, 1, 31), Max = new DateTime(2026, 3, 1) };
        var month = new SceneObject("Month")
        {
            Children =
                { new SceneObject("Up") { Components = { new Button() } }, new SceneObject("Text") { Components = { new Label() } } },
        };
        Show(game, new SceneObject("date") { Components = { picker }, Children = { month } });
        // Nothing here connects the button or the label to the picker, which has to find them
        // among its children.
        var up = month.Children[0].Get<Button>()!;
        up.Click();
        // February 2026 has no 31st, so the day drops to 28. The next step would lead to 28 March,
        // which is later than Max, so the picker stops at 1 March.
        Assert.Equal(new DateTime(2026, 2, 28), picker.Value);
        up.Click();
        Assert.Equal(new DateTime(2026, 3, 1), picker.Value);
        Assert.Equal("03", month.Children[1].Get<Label>()!.Text);
    }
}
